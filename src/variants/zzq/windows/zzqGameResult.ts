import { tableData } from '../../../core/state/openTable.ts';
import { dovTools } from '../../../core/tools/DovTools.ts';
import type { HandScores } from '../../../core/wire/hall/coinRooms.ts';
import type { Node } from '../../../engine/Node.ts';
import { tween } from '../../../engine/tween.ts';
import type { Label } from '../../../engine/widgets/Label.ts';
import { hub } from '../../../hub.ts';
import { mjTools } from '../../../table/mjTools.ts';
import { type PlayerRow, showAmount } from '../../../table/screens/playerRow.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { group } from '../../../ui/kit/elements/basic.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { numberedKids } from '../../../ui/kit/elements/rows.ts';
import { isBroke } from '../MarketBoard.ts';
import { addMarketRow, markBroke } from '../marketRow.ts';
import { zzqData } from '../zzqData.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    zzqGameResult: zzqGameResult;
  }
}

const layout = dialog(
  { size: [1120, 542], title: '本轮结算', staysOpen: true },
  { 'rows@': numberedKids(4, () => group({}, {}), { at: [0, 126], step: [0, -105] }) },
);
/**
 * Times in seconds: until the sums appear, until the coins begin to count, how long they count, and until players
 * without coins are marked.
 */
const [SUMS_DELAY, COINS_DELAY, COUNT_TIME, OUT_DELAY] = [0.5, 1.5, 0.9, 2.5];

/** Shows what each player has won or lost in a round. It closes when the next round starts. */
@window('ui_zzq://zzqGameResult', layout)
export class zzqGameResult extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
  }

  override reload({ players }: HandScores): void {
    // Sorted by rank. Players of the same rank are sorted by what they have won.
    const sortedPlayers = [...players].sort((a, b) => (a.rank ?? 0) - (b.rank ?? 0) || b.real_score - a.real_score);
    const hasWinner = players.some(({ real_score }) => real_score > 0);
    const { board } = tableData(zzqData);

    for (const [index, place] of this.rows.children.entries()) {
      place.removeChildren();
      const player = sortedPlayers[index];
      if (!player) continue;

      // If nobody has won, all players who are still in the game would get the medal for the first place.
      const hasPlace = hasWinner || isBroke(board, player);
      const row = addMarketRow(place, mjTools.getUidToSiteInGame(player.user_id), hasPlace ? player.rank : 0);
      this.fill(row, player);
    }
  }

  /** Shows the player's coins. Then follow the sum of the round, the new coins, and a mark if none are left. */
  private fill(row: PlayerRow, player: HandScores['players'][number]): void {
    const { real_score: sum, cur_score: coinsBeforeRound, user_id } = player;
    const { lb_coins, lb_score } = row;
    // Some messages don't contain the coins before the round. The balance already includes the sum, so subtract it.
    const startCoins = coinsBeforeRound ?? hub.userManager.getLocalUserData(user_id).gold_bean - sum;
    lb_coins.text = dovTools.format(startCoins);

    this.scheduleOnce(() => showAmount(lb_score, sum), SUMS_DELAY);
    if (sum) this.scheduleOnce(() => countCoins(lb_coins, startCoins, startCoins + sum), COINS_DELAY);

    const { board } = tableData(zzqData);
    if (isBroke(board, player)) this.scheduleOnce(() => markBroke(row), OUT_DELAY);
  }
}

/** Counts from one amount to the other. Meanwhile, the color shows whether it is a gain or a loss. */
function countCoins(label: Label, from: number, to: number): void {
  const { color } = label;
  label.color = to > from ? '#E0701A' : '#1F8FA8';
  tween(label.node)
    .count(COUNT_TIME, from, to, (sum) => {
      label.text = dovTools.format(Math.round(sum));
    })
    .call(() => {
      label.color = color;
    })
    .start();
}
