// Pages that reward tasks lead to: surveys, and votes for photographs.
//
//     /sandbox/site/survey/bookshop
//     /sandbox/site/vote/shenzhen-bay
import { Hono } from 'hono'
import { html, raw } from 'hono/html'
import { back, webPage } from '../core/web-page'
import { picture } from '../world/pictures'

const surveys: Record<string, [title: string, questions: [question: string, ...answers: string[]][]]> = {
  bookshop: [
    '你多久逛一次书店',
    [
      ['上一次走进书店是什么时候？', '这个月', '今年', '想不起来了'],
      ['通常怎么挑书？', '看封面', '翻几页', '听朋友说'],
      ['在书店里会待多久？', '十分钟', '半小时', '直到关门'],
      ['更喜欢哪一种？', '新书', '旧书', '都好'],
      ['希望书店晚上几点关门？', '八点', '十点', '不要关'],
    ],
  ],
  station: [
    '驿站取件体验反馈',
    [
      ['从进门到拿到包裹，用了多久？', '一分钟以内', '三分钟以内', '更久'],
      ['货架上的编号好找吗？', '一眼就看到', '找了一会儿', '问了店员'],
      ['什么时候来取件最方便？', '早上', '下班以后', '周末'],
    ],
  ],
  hiking: [
    '周末徒步路线',
    [
      ['多久走一次山？', '每周', '每月', '偶尔'],
      ['一次走多远？', '五公里', '十公里', '二十公里'],
      ['喜欢哪里的路？', '海边', '山脊', '溪谷'],
      ['和谁一起走？', '自己', '朋友', '孩子'],
      ['想几点出发？', '看日出', '吃完早饭', '下午'],
    ],
  ],
}
const votes: Record<string, [title: string, photos: [number: string, name: string, scene: string][]]> = {
  'shenzhen-bay': [
    '深圳湾摄影展',
    [
      ['12', '候鸟', 'sunset'],
      ['37', '退潮', 'water-wave'],
      ['41', '夜航', 'night-with-stars'],
    ],
  ],
  wutong: [
    '梧桐山徒步照片',
    [
      ['8', '台阶', 'evergreen-tree'],
      ['12', '云海', 'mountain'],
      ['20', '日出', 'sunrise-over-mountains'],
    ],
  ],
}

const look = raw(`<style>
  fieldset { display: grid; gap: 8px; margin: 0; padding: 16px; border: 0; border-radius: 16px; background: #fff; }
  legend { float: left; font-weight: 600; }
  label { display: flex; align-items: center; gap: 10px; min-height: 40px; }
  section img { display: block; width: 100%; margin-bottom: 12px; border-radius: 12px; }
</style>`)

const thanks = (title: string, accent: string, done: string, note: string) =>
  webPage(
    title,
    accent,
    html` <section>
        <p class="sign">✓</p>
        <h1>${done}</h1>
        <p class="faint">${note}</p>
      </section>
      ${back}`,
  )

export default () =>
  new Hono()
    .get('/site/survey/:name', (http) => {
      const survey = surveys[http.req.param('name')]
      if (!survey) return http.notFound()
      const [title, questions] = survey
      if (http.req.query('sent')) return http.html(thanks(title, '#0F9D76', '提交成功', '谢谢，你的回答已经收到'))
      return http.html(
        webPage(
          title,
          '#0F9D76',
          html`${look}
            <form>
              ${questions.map(
                ([question, ...answers], at) =>
                  html`<fieldset>
                    <legend>${at + 1}. ${question}</legend>
                    ${answers.map((answer) => html`<label><input type="radio" name="q${at}" value="${answer}" required />${answer}</label>`)}
                  </fieldset>`,
              )}
              <button name="sent" value="1">提交</button>
            </form>`,
        ),
      )
    })
    .get('/site/vote/:name', (http) => {
      const vote = votes[http.req.param('name')]
      if (!vote) return http.notFound()
      const [title, photos] = vote
      const chosen = photos.find(([number]) => number === http.req.query('for'))
      if (chosen)
        return http.html(
          thanks(title, '#E0663A', '投票成功', `你投给了 ${chosen[0]} 号《${chosen[1]}》，明天还可以再投一次`),
        )
      return http.html(
        webPage(
          title,
          '#E0663A',
          html`${look}
            <form>
              ${photos.map(
                ([number, name, scene]) =>
                  html`<section>
                    <img src="${picture(`scenes/${scene}.svg?w=796&h=480`)}" alt="" />
                    <p>${number} 号《${name}》</p>
                    <p>
                      <button class="plain" name="for" value="${number}" style="width: 100%; margin-top: 12px">
                        投TA一票
                      </button>
                    </p>
                  </section>`,
              )}
            </form>`,
        ),
      )
    })
