// What a competition's leaderboard is opened with: the competition, and as one text the activity that its players hunt in.
import type { TreasureGame } from '@/api/earning/hunt-records'

export interface OfCompetition {
  type_id: number | string
  num_group: number[]
  title: string
  city_code: string
}

export const leaderboardOf = ({ id, activity_id, activity_name, num_group, city_code }: TreasureGame) => ({
  id,
  other_params: JSON.stringify({
    type_id: activity_id,
    num_group,
    title: activity_name,
    city_code,
  } satisfies OfCompetition),
})
