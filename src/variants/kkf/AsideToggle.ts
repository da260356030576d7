import { globalData } from '../../core/state/GlobalData.ts';
import { tableData } from '../../core/state/openTable.ts';
import type { Node } from '../../engine/Node.ts';
import { storage } from '../../engine/storage.ts';
import { isPlayingHere } from '../../table/client/mjClientBase.ts';
import { mjDataBase } from '../../table/client/mjDataBase.ts';
import { showRuleTip } from '../../table/overlays/showTip.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { screen } from '../../ui/kit/elements/basic.ts';
import { labelledCheck } from '../../ui/kit/elements/labelledCheck.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { INK } from '../../ui/kit/palette.ts';
import { isAsideEnabled, setAsideEnabled, type TableKey } from './layingAside.ts';

export const asideLayout = screen({
  'root@': darkPanel(
    { size: [124, 46], edge: { right: 24, bottom: 240 }, radius: 16 },
    { 'box@Toggle': labelledCheck('补牌', { at: [-32, 0], scale: 0.8, color: INK.cream }) },
  ),
});

/** Checkbox that decides whether tapping a skin tile (bonus tile) or a wild tile sets it aside. */
export const asideToggle = (key: TableKey) =>
  class AsideToggle extends formOf(asideLayout) {
    override init(node: Node): void {
      super.init(node);
      this.box.changed.on((isChecked) => this.choose(isChecked));
    }

    /**
     * Hides the checkbox from players who lay no tiles aside: those who only watch, and winners while the others play on.
     */
    override reload(): void {
      const hasWon = tableData(mjDataBase).huSites.includes(globalData.mySite);
      this.root.active = isPlayingHere() && !hasWon;
      this.box.setSilently(isAsideEnabled(key));
    }

    /** Stores the choice. When the player switches the checkbox off for the first time, explains what that means. */
    private choose(isChecked: boolean): void {
      setAsideEnabled(key, isChecked);
      if (isChecked) return;

      const tipKey = `${key}_alreadyshowbutip`;
      const isAlreadyExplained = !!storage.get(tipKey);
      if (isAlreadyExplained) return;

      showRuleTip(0, '取消后，皮子和赖子直接打出，不摸牌');
      storage.set(tipKey, 'true');
    }
  };
