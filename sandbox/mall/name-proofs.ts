// Identity cards that people send to the mall, and what its reviewers say a little later.
import type { getNameProofApi, sendNameProofApi, SentNameProof } from '@/api/mall/user'
import { prove, realNames } from '../content/real-names'
import { redeemCodes } from '../content/sms'
import { answer, operations, saying } from '../core/server'
import { dateText, slice, type World } from '../core/world'
import { deny } from '../trade/records'

/** By `user_code`. */
const proofs = slice(() => new Map<string, SentNameProof>())

const reviewTime = 20_000

/** Why a proof can't be taken. */
function refusal(world: World, person: string, { id_number }: SentNameProof) {
  const grownUp = Number(dateText(world.now()).replaceAll('-', '')) - 180_000
  if (Number(id_number.slice(6, 14)) > grownUp) return '未满18周岁，暂不能认证'
  const isTaken = [...realNames(world)].some(
    ([owner, { identity_card }]) => owner !== person && identity_card === id_number.toUpperCase(),
  )
  return isTaken ? '该身份证已认证其他账号' : ''
}

function review(world: World, person: string, proof: SentNameProof) {
  proof.refuse_msg = refusal(world, person, proof)
  proof.status = proof.refuse_msg ? -1 : 1
  if (proof.status === 1) prove(world, person, { name: proof.name, identity_card: proof.id_number.toUpperCase() })
}

/** They may prove it anew. */
export function forgetName(world: World, person: string) {
  proofs(world).delete(person)
  realNames(world).delete(person)
}

export default operations({
  'GET user/certification/detail': answer<typeof getNameProofApi>(({ world, me }) => {
    const sent = proofs(world).get(me.user_code)
    const known = realNames(world).get(me.user_code)
    if (sent || !known) return sent
    const { name, identity_card: id_number } = known
    const sex = me.gender === 2 ? 2 : 1
    return {
      name,
      sex,
      nation: '汉族',
      phone: me.mobile,
      id_number,
      identity_card_front: '',
      identity_card_reverse: '',
      status: 1,
      refuse_msg: '',
    }
  }),
  'POST user/certification': answer<typeof sendNameProofApi>(({ world, me, data }) => {
    const { code, ...proof } = data
    if ([0, 1].includes(proofs(world).get(me.user_code)?.status ?? -1)) throw deny('已提交实名认证，请勿重复提交')
    if (!proof.identity_card_front || !proof.identity_card_reverse) throw deny('请上传身份证照片')
    redeemCodes(world, { mobile: me.mobile, event: 'autonym', code })
    const sent = { ...proof, phone: me.mobile, status: 0, refuse_msg: '' } as SentNameProof
    proofs(world).set(me.user_code, sent)
    world.plan(world.now() + reviewTime, () => review(world, me.user_code, sent))
    return saying('提交成功，请等待审核')
  }),
})
