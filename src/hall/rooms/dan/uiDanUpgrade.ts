/*
 * Lists a game's rewards from the highest level down, marks the next one to reach, and scrolls to
 * the player's level. The caller passes the game and the highest dan already rewarded. The
 * player's current dan comes from a separate request, and the rows are drawn only once it is
 * known.
 */
import { D, rowsOf } from '../../../core/config/D.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { danView } from '../../../services/dan/danView.ts';
import { rewardOf } from '../../../services/player/items.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { image, text } from '../../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { badge } from '../../../ui/kit/elements/marks.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { rowCard } from '../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { showRewards } from '../../widgets/rewardCells.ts';
import { showDanIcon } from './danBadge.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiDanUpgrade: uiDanUpgrade;
  }
}
declare module '../../../core/config/D.ts' {
  interface Tables {
    VQrankReward: DanReward;
  }
}

interface DanReward {
  Id: number;
  gameid: number;
  danId: number;
  rewardId: number;
}

/**
 * The height and the gap are constants because load also uses them to turn a row number into a
 * scroll distance. The layout and that calculation must agree.
 */
const ROW_HEIGHT = 104;
const GAP = 8;

const rewardRow = rowCard(
  { size: [780, ROW_HEIGHT] },
  {
    'icon@Sprite': image(null, { at: [-336, 0], size: [80, 80] }),
    'danname@Label': text('', { at: [-274, 0], anchor: [0, 0.5], fontSize: 28, weight: 900 }),
    'reach@': badge('下一目标', 'red', { at: [-90, 0], size: [110, 32] }),
    'rewards@': autoLayout({ at: [370, 0], anchor: [1, 0.5], layout: { spacingX: 10 } }, {}),
  },
);

const layout = dialog(
  { size: [880, 600], title: '晋级奖励' },
  { 'sv@ListView': list({ at: [0, -30], size: [800, 450], item: rewardRow, gap: GAP }), 'btnClose@': closeBtn() },
);

/** Returns a game's rewards, one for each level of its dans (ranks), from the highest level to the lowest. */
function levelRewardsOf(gameId: number): DanReward[] {
  // The filter creates a new array, so the sorting below does not reorder the config table's rows.
  const rewards = rowsOf(D.VQrankReward).filter(({ gameid }) => gameid === gameId);
  return rewards.sort((a, b) => b.Id - a.Id);
}

/** Lists the reward for each dan (rank) that a player can reach in a game. */
@window('hall_dan://uiDanUpgrade', layout)
export class uiDanUpgrade extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
  }

  override reload(gameId: number, highestRewardedDan: number): void {
    void this.load(gameId, highestRewardedDan);
  }

  private async load(gameId: number, highestRewardedDan: number): Promise<void> {
    const isCurrent = this.trackOpening();
    const grades = await hub.danManager.getMyDanDetail();
    const currentDan = grades?.find(({ game_id }) => game_id === gameId)?.cur_season.dan_id;
    // A failed request and a game without a grade both end here, as does an answer that comes too
    // late. The list is then left as it was.
    if (currentDan === undefined || !isCurrent()) return;

    const rewards = levelRewardsOf(gameId);
    // The lowest level is last, so findLast returns the nearest reward above both dans. For dan
    // ids 5, 4, 3, 2, 1 with the highest reward at 2 and the player at 3, it is 4. If 4 was
    // already rewarded, it is 5. At the top there is none, and no row is marked.
    const nextReward = rewards.findLast(({ danId }) => danId > highestRewardedDan && danId > currentDan);
    this.sv.show(gameId, rewards, (node, reward) => showReward(node, reward, reward === nextReward));

    // Scroll to the player's current level. Level 1 is in the last row.
    const currentLevel = danView(currentDan)?.row.danLV ?? 1;
    // With 30 rewards, level 12 is in row 18 counted from 0, and the offset is 18 × 112 = 2,016.
    // Level 30 gives row 0. A level above the number of rewards would give a negative row, so the
    // result is limited to 0.
    const currentRow = Math.max(0, rewards.length - currentLevel);
    this.sv.scrollView!.scrollTo({ y: currentRow * (ROW_HEIGHT + GAP) }, 1);
  }
}

/** Shows a reward in its row. `isNext` marks the next one that the player can get. */
function showReward(node: Node, { danId, rewardId }: DanReward, isNext: boolean): void {
  const { icon, danname, reach, rewards } = fieldsOf(node, rewardRow);
  const view = danView(danId);
  if (!view) return;

  showDanIcon(icon, view.row.danIcon2);
  danname.text = view.row.danName;
  // The badge is set in both cases, because the layout does not hide it in rows that are not next.
  reach.active = isNext;
  showRewards(rewards, rewardOf(rewardId), 80);
}
