/*
 * Lets the player choose between the two modes for playing against others, each on a card with its
 * price. The handlers are attached once in `init`, while the prices are written on each `reload`.
 * A tap hands the mode to `deskManager`, which gets a callback to hide this window.
 */
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { C10TTL_MODE } from '../../../services/rooms/c10ttl.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { COLORS, modeCard, showPrice } from '../../shared/modeCard.ts';
import { matchPriceOf } from './modes.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlNetPlay: c10ttlNetPlay;
  }
}

const layout = dialog(
  { size: [640, 476], title: '双人对战' },
  {
    'fight@': modeCard(
      { name: '对战', words: '同一副牌，比谁分高', icon: 'art://game-friends', colors: COLORS.blue },
      { at: [-140, -6] },
    ),
    'endless@': modeCard(
      { name: '无尽', words: '道具牌 · 好友房', icon: 'art://throw-bomb', colors: COLORS.violet },
      { at: [140, -6] },
    ),
    'btnClose@': closeBtn(),
  },
);

/** Window to choose one of the modes for playing against others. */
@window('ui_c10ttl://c10ttlNetPlay', layout)
export class c10ttlNetPlay extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    // Takes the mode now and returns the handler for the tap. The window closes only through the
    // callback, so it stays open until `deskManager` calls it.
    const enterMode = (mode: number) => () => hub.deskManager.checkAndEnterGameC10ttlByRoomId(mode, () => this.hide());
    UIEventListener.Get(this.fight).Click(enterMode(C10TTL_MODE.FIGHT));
    UIEventListener.Get(this.endless).Click(enterMode(C10TTL_MODE.ENDLESS));
  }

  /**
   * Both cards use `matchPriceOf`, as the result window does outside friend rooms.
   */
  override reload(): void {
    showPrice(this.fight, matchPriceOf(C10TTL_MODE.FIGHT));
    showPrice(this.endless, matchPriceOf(C10TTL_MODE.ENDLESS));
  }
}
