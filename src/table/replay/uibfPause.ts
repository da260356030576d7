import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, GmeventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { image, screen } from '../../ui/kit/elements/basic.ts';
import { btn } from '../../ui/kit/elements/buttons.ts';
import { autoLayout, numberedKids } from '../../ui/kit/elements/rows.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { mjTools } from '../mjTools.ts';
import { Opt_Enum_MJ as Code } from '../protocol/codes.ts';
import type { Seat } from '../protocol/seats.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uibfPause: uibfPause;
  }
}

declare module '../../core/events/Events.ts' {
  interface Events {
    g_replayOnRestart: [];
  }
}

/** Where a replay shows the moves that each player could make, starting with the player at the bottom of the screen. */
const OFFER_LAYOUTS = [
  { at: [0, -186], layout: { spacingX: 6 } },
  { at: [280, 60], layout: { kind: 'column', spacingY: 6 } },
  { at: [0, 252], layout: { spacingX: 6 } },
  { at: [-280, 60], layout: { kind: 'column', spacingY: 6 } },
] as const;
/** Pictures of the moves that a replay shows, by the code of the move. */
const OPERATION_PICTURES: Readonly<Record<number, string | undefined>> = {
  [Code.OPT_CHI]: 'chi',
  [Code.OPT_PENG]: 'peng',
  [Code.OPT_MGANG]: 'gang',
  [Code.OPT_AGANG]: 'gang',
  [Code.OPT_BGANG]: 'gang',
  [Code.OPT_HU]: 'hu',
  [Code.OPT_GUO]: 'guo',
};
/** How long a replay shows the moves that a player could make, in seconds. */
const OFFER_SECONDS = 2;
/** How long a pointing hand shows which move the player has chosen, in seconds. */
const CHOICE_SECONDS = 0.7;

const button = (words: string, icon: string) => btn(words, { size: [170, 62], icon: `art://glyph-${icon}` });
const layout = screen({
  'offers@': numberedKids(OFFER_LAYOUTS.length, (view) => autoLayout({ ...OFFER_LAYOUTS[view]!, hidden: true }, {})),
  // Next to the player's own tiles, where no announcements appear.
  buttons: autoLayout(
    { at: [595, -130], anchor: [1, 0.5], layout: { spacingX: 20 } },
    {
      'btn_pause@': button('暂停', 'pause'),
      'btn_play@': button('播放', 'play'),
      'btn_back@': button('返回', 'back'),
      'btn_restart@': button('重播', 'refresh'),
    },
  ),
});

/** Buttons that pause, continue and restart a replay. Also shows which moves the players could make. */
@window('ui_game_base://uibfPause', layout)
export class uibfPause extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    for (const button of [this.btn_pause, this.btn_play]) {
      UIEventListener.Get(button).Click(() => this.SetState(!globalData.isReplayPause));
    }
    UIEventListener.Get(this.btn_back).Click(() => eventMananger.sendEvent(EventName.on_gamebf__closeroom));
    UIEventListener.Get(this.btn_restart).Click(() => eventMananger.sendEvent(GmeventName.g_replayOnRestart));
  }

  override reload(): void {
    this.SetState(false);
    this.hideOffers();
  }

  SetState(isPaused: boolean, hasEnded = false): void {
    globalData.store({ isReplayPause: isPaused && !hasEnded });
    this.btn_restart.active = this.btn_back.active = hasEnded;
    this.btn_pause.active = !hasEnded && !isPaused;
    this.btn_play.active = !hasEnded && isPaused;
  }

  private hideOffers(): void {
    for (const row of this.offers.children) row.active = false;
  }

  /** Shows the moves that a player can choose from at this moment of the recorded hand. */
  DoRefreshPanel(site: Seat, codes: readonly number[]): void {
    this.hideOffers();

    // Several moves may have the same picture, such as the different kongs. It is shown only once.
    const names = new Set(codes.flatMap((code) => OPERATION_PICTURES[code] ?? []));
    const row = this.offers.children[mjTools.site_2_index(site)];
    if (!row || !names.size) return;

    row.removeChildren();
    for (const name of names) buildNode(image(`art://tiles/op-${name}`, { size: [60, 60] }), name, row);
    row.active = true;

    // Hide the moves again after a while.
    stopTweens(row);
    tween(row)
      .delay(OFFER_SECONDS)
      .call(() => {
        row.active = false;
      })
      .start();
  }

  /** Shows a hand-shaped pointer at the move that each player has chosen. Resolves when all choices have been shown. */
  async ShowHandPos(chosenCodes: readonly number[]): Promise<void> {
    for (const [site, code] of chosenCodes.entries()) {
      const row = this.offers.children[mjTools.site_2_index(site)];
      if (!row?.active) continue;

      const chosenPicture = row.child(OPERATION_PICTURES[code] ?? '');
      if (!chosenPicture) continue;

      const hand = buildNode(image('art://hand-pointing', { at: [14, -22], size: [46, 46] }), 'hand', chosenPicture);
      tween(hand)
        .by(CHOICE_SECONDS / 2, { x: -10, y: 10 })
        .by(CHOICE_SECONDS / 2, { x: 10, y: -10 })
        .start();
      chosenPicture.setScale(1.2);
      await this.wait(CHOICE_SECONDS);
      row.active = false;
    }
  }
}
