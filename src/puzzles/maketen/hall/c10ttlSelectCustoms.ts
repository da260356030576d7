/*
 * Offers the three unranked levels and the tower as cards. A level card goes through `enterLevel`,
 * which checks the entry with the service before it starts the game and hides this window. The
 * tower card only opens the tower's own window, where a floor is chosen later.
 */
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { C10TTL_MODE } from '../../../services/rooms/c10ttl.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showAndSetUp } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { COLORS, modeCard, showPrice } from '../../shared/modeCard.ts';
import { priceOf } from '../levels.ts';
import { enterLevel } from './enterLevel.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlSelectCustoms: c10ttlSelectCustoms;
  }
}

const layout = dialog(
  { size: [1016, 480], title: '普通模式' },
  {
    'simple@': modeCard(
      { name: '简单', words: '九列 · 轻松上手', icon: 'art://game-ten', colors: COLORS.jade },
      { at: [-360, -12] },
    ),
    'common@': modeCard(
      { name: '普通', words: '十五列 · 考验眼力', icon: 'art://game-tiles', colors: COLORS.blue },
      { at: [-120, -12] },
    ),
    'difficult@': modeCard(
      { name: '困难', words: '十七列 · 高手之选', icon: 'art://game-mahjong', colors: COLORS.red },
      { at: [120, -12] },
    ),
    'tower@': modeCard(
      { name: '摩天塔', words: '层层闯关 · 赢取奖励', icon: 'art://tower-roof', colors: COLORS.violet },
      { at: [360, -12] },
    ),
    'btnClose@': closeBtn(),
  },
);

/** Window to choose one of the levels without a ranking, or the tower. */
@window('ui_c10ttl://c10ttlSelectCustoms', layout)
export class c10ttlSelectCustoms extends formOf(layout) {
  /** The cards of the levels, and the mode that each starts. */
  private get levelCards(): { card: Node; mode: number }[] {
    // Both the clicks and the prices are set from this list, so a level added here gets both. The
    // tower is left out because it has no single mode to start or price to show.
    return [
      { card: this.simple, mode: C10TTL_MODE.SIMPLENESS },
      { card: this.common, mode: C10TTL_MODE.COMMON },
      { card: this.difficult, mode: C10TTL_MODE.DIFFICULTY },
    ];
  }

  override init(node: Node): void {
    super.init(node);
    for (const { card, mode } of this.levelCards) UIEventListener.Get(card).Click(() => enterLevel(mode, this));
    // The start screen and this window are hidden in the callback given to `showAndSetUp`, not
    // directly by the click.
    UIEventListener.Get(this.tower).Click(() =>
      showAndSetUp('c10ttlClimbingTowerMain', () => {
        hub.uiManager.HideFrm('c10ttlStart');
        this.hide();
      }),
    );
  }

  override reload(): void {
    // Set on each `reload` from the level table. A mode without a row there shows a price of 0.
    for (const { card, mode } of this.levelCards) showPrice(card, priceOf(mode));
  }
}
