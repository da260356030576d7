import { eventMananger } from '../../core/events/EventMananger.ts';
import { GmeventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { Node } from '../../engine/Node.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { screen } from '../../ui/kit/elements/basic.ts';
import { btn } from '../../ui/kit/elements/buttons.ts';
import { live } from '../../ui/kit/elements/rows.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uibfPause: uibfPause;
  }
}

const button = (words: string, icon: string) => btn(words, { size: [170, 62], icon: `art://glyph-${icon}` });
const layout = screen({
  buttons: live(
    { at: [0, -118], layout: { spacingX: 20 } },
    {
      'btn_pause@': button('暂停', 'pause'),
      'btn_play@': button('播放', 'play'),
      'btn_restart@': button('重播', 'refresh'),
    },
  ),
});

/** Holds a replay, lets it go on, and begins it anew at its end. */
@window('ui_game_base://uibfPause', layout)
export class uibfPause extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    for (const button of [this.btn_pause, this.btn_play]) {
      UIEventListener.Get(button).Click(() => this.SetState(!globalData.isReplayPause));
    }
    UIEventListener.Get(this.btn_restart).Click(() => eventMananger.sendEvent(GmeventName.g_replayOnRestart));
  }

  override reload(): void {
    this.SetState(false);
  }

  SetState(isPaused: boolean, hasEnded = false): void {
    globalData.isReplayPause = isPaused && !hasEnded;
    this.btn_restart.active = hasEnded;
    this.btn_pause.active = !hasEnded && !isPaused;
    this.btn_play.active = !hasEnded && isPaused;
  }
}
