import { tableData } from '../../core/state/openTable.ts';
import type { Node } from '../../engine/Node.ts';
import { storage } from '../../engine/storage.ts';
import { isPlayingHere } from '../../table/client/mjClientBase.ts';
import { atSeat, PANEL_SIZES } from '../../table/screens/SeatPlace.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { screen } from '../../ui/kit/elements/basic.ts';
import { labelledCheck } from '../../ui/kit/elements/labelledCheck.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { INK } from '../../ui/kit/palette.ts';
import { AUTO_ASIDE_KEY, kwxData } from './kwxData.ts';

/** The checkbox is placed below the right player's panel and badges. The badges may take two lines. */
export const tickLayout = screen({
  'root@': atSeat(1, {
    plate: darkPanel(
      { at: [0, -156], size: [PANEL_SIZES.high[0], 40], radius: 16 },
      { 'tick@Toggle': labelledCheck('自动补牌', { at: [-44, 0], scale: 0.75, color: INK.cream }) },
    ),
  }),
});

/** Checkbox for setting the player's dragons aside automatically. */
export class AsideTick extends formOf(tickLayout) {
  override init(node: Node): void {
    super.init(node);
    // Locked while the player chooses how to show their hand.
    this.tick.canChange = () => !tableData(kwxData).hand.selecting;
    this.tick.changed.on((isChecked) => storage.set(AUTO_ASIDE_KEY, isChecked ? '1' : '0'));
  }

  override reload(): void {
    // Spectators have no tiles.
    this.root.active = isPlayingHere();
    this.tick.setSilently(storage.get(AUTO_ASIDE_KEY) === '1');
  }
}
