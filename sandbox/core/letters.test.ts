import { expect, test } from 'vitest'
import { letterOf } from './letters'

test('people and cities stand under the sound that their name begins with', () => {
  const names = ['罗兰', '马兰', '任飞', '孙一', '欧阳', '王宁', 'amy', '7号', '😀']
  expect(names.map(letterOf)).toEqual(['L', 'M', 'R', 'S', 'O', 'W', 'A', '#', '#'])
})
