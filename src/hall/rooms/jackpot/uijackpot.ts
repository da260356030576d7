/*
 * Shows the upper three prizes of a room's pool in a small panel, with buttons for the winners and
 * the rules. After `show`, the caller has to pass the pool to `setRootInfo`, which places the
 * panel and keeps the pool. The button for winners later reads the room from it, requests the list
 * and hands both to `uijackpotnotes`.
 */
import { SCENE_TYPE } from '../../../core/constants/SCENE_TYPE.ts';
import { showNoReply } from '../../../core/tools/errorMessages.ts';
import { withWaitingOverlay } from '../../../core/tools/withWaitingOverlay.ts';
import type { Vec3 } from '../../../engine/math.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import type { PrizePool } from '../../../services/rooms/prizePools.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showAndSetUp, showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { group, screen, text } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { closeOnTap } from '../../../ui/kit/elements/closeOnTap.ts';
import { badge } from '../../../ui/kit/elements/marks.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uijackpot: uijackpot;
  }
}

const PANEL_SIZE = [320, 236] as const;
const amountStyle = { anchor: [0, 0.5], fontSize: 28, weight: 900, color: '#FFE27A' } as const;

/**
 * The largest prize is at the top. The badge colors repeat those in `PRIZE_COLORS` for prizes 2 to
 * 4, so a change there has to be made here as well.
 */
const layout = screen({
  'bg@': closeOnTap(group({ size: [6000, 4000] }, {})),
  'rootJackpot@': darkPanel(
    { size: PANEL_SIZE, alpha: 1 },
    {
      prize3: badge('鸿福巨奖', 'red', { at: [-92, 80] }),
      'jackpot3@Label': text('', { at: [-30, 80], ...amountStyle }),
      prize2: badge('鸿福大奖', 'gold', { at: [-92, 34] }),
      'jackpot2@Label': text('', { at: [-30, 34], ...amountStyle }),
      prize1: badge('鸿福中奖', 'violet', { at: [-92, -12] }),
      'jackpot1@Label': text('', { at: [-30, -12], ...amountStyle }),
      'btnNotes@': btn('中奖记录', { at: [-74, -76], size: [138, 52], color: 'jade', fontSize: 22 }),
      'btnRule@': btn('奖池规则', { at: [74, -76], size: [138, 52], fontSize: 22 }),
    },
  ),
});

/** Shows the jackpots of one room, in front of its card in the lobby. */
@window('ui_jackpot://uijackpot', layout)
export class uijackpot extends formOf(layout) {
  /**
   * Null until the first call of `setRootInfo`. Until then, the button for winners does nothing.
   */
  private _roomRewardInfo: PrizePool | null = null;

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btnNotes).Click(() => void this.showWinners());
    UIEventListener.Get(this.btnRule).Click(() => showForm('uijackpotrule'));
  }

  /** Shows the room's prizes, except for the smallest one, at this position. */
  setRootInfo(position: Vec3, pool: PrizePool): void {
    this._roomRewardInfo = pool;
    this.rootJackpot.worldPosition = position;

    // Amounts are sorted from the smallest prize up: [1, 20000, 50000, 200000] puts 20000 in
    // `jackpot1` and 200000 in `jackpot3`. If the array is shorter, the missing amounts stay
    // blank.
    const [_smallest, medium, large, largest] = pool.reward_pool_gold;
    this.jackpot1.text = `${medium ?? ''}`;
    this.jackpot2.text = `${large ?? ''}`;
    this.jackpot3.text = `${largest ?? ''}`;
  }

  private async showWinners(): Promise<void> {
    const room = this._roomRewardInfo?.room_id;
    if (room === undefined) return;

    // Taken before the request, so that an answer arriving after this opening has ended doesn't
    // open another window.
    const isCurrent = this.trackOpening();
    const response = await withWaitingOverlay(hub.deskManager.checkBlessingBigRewardRank(SCENE_TYPE.COIN_TABLE, room));
    // This comes before the check of the opening, so a missing reply is reported even if the panel
    // has been left meanwhile.
    if (!response) return showNoReply();
    if (!isCurrent()) return;

    // Uses the room read before the request, because `setRootInfo` may have stored another pool
    // while waiting.
    showAndSetUp('uijackpotnotes', (notes) => notes.updateData(response.log_list, room));
  }
}
