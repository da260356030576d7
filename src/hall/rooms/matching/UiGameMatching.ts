import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import type { Node } from '../../../engine/Node.ts';
import { tween } from '../../../engine/tween.ts';
import { BlockInput } from '../../../engine/widgets/BlockInput.ts';
import { hub } from '../../../hub.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { image, screen, text, title } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { setClosesForm } from '../../../ui/kit/elements/closeOnTap.ts';
import { spinner } from '../../../ui/kit/elements/spinner.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { INK, JADE } from '../../../ui/kit/palette.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiGameMatching: UiGameMatching;
  }
}

const layout = screen({
  'root@': darkPanel(
    { at: [0, 30], size: [460, 300] },
    {
      'lb_state@Label': title('正在匹配', { at: [0, 106], fontSize: 34 }),
      'busy@': spinner({ at: [0, 14] }),
      'tick@': image('art://glyph-check', { at: [0, 4], size: [110, 110], color: JADE[1], hidden: true }),
      'lb_time@Label': text('', { at: [0, -62], fontSize: 24, color: INK.cream }),
      'btn_cancel@': btn('取消', { color: 'paper', at: [0, -108], size: [180, 58] }),
    },
  ),
});

const twoDigits = (value: number): string => String(value).padStart(2, '0');

/** Shown while the server looks for players, with the waiting time and a button to cancel. */
@window('ui_match://UiGameMatching', layout)
export class UiGameMatching extends formOf(layout) {
  private cancel: () => void = () => {};
  private seconds = 0;
  private readonly countSeconds = () => {
    this.seconds++;
    const minutes = Math.floor(this.seconds / 60);
    this.lb_time.text = `${twoDigits(minutes)}:${twoDigits(this.seconds % 60)}`;
  };

  override init(node: Node): void {
    super.init(node);
    // Blocks taps on everything behind the panel, because it may open in front of a shop.
    this.root.addComponent(BlockInput);
    UIEventListener.Get(this.btn_cancel).Click(() => this.cancel());
    // Otherwise, a phone's back key would leave the game.
    setClosesForm(this.btn_cancel, true);
  }

  override reload(_search?: { uids: number[]; showType: number }): void {
    this.lb_state.text = '正在匹配';
    this.btn_cancel.active = true;
    this.busy.active = true;
    this.tick.active = false;

    this.root.setScale(0);
    tween(this.root).to(0.3, { scale: 1 }, { ease: 'backOut' }).start();

    this.seconds = 0;
    this.countSeconds();
    this.schedule(this.countSeconds, 1);
  }

  setBackFun(action: () => void): void {
    this.cancel = action;
  }

  /** Called when a desk has been found. The search can't be canceled any more. */
  on_match_suss(): void {
    if (!this.node.active) return;

    this.unschedule(this.countSeconds);
    this.lb_state.text = '匹配成功';
    this.lb_time.text = '马上开始';
    this.btn_cancel.active = false;
    this.showTick();
    hub.AudioHelper.Self?.playClip(AudioName.game_start);
    this.scheduleOnce(() => this.hide(), 1.4);
  }

  private showTick(): void {
    this.busy.active = false;
    this.tick.active = true;
    this.tick.setScale(0);
    tween(this.tick).to(0.3, { scale: 1 }, { ease: 'backOut' }).start();
  }

  /** Closes the window after a reconnect, because the login takes the player to the right place. */
  @listen_method(EventName.on_sys_login)
  on_sys_login(): void {
    if (this.node.active) this.hide();
  }
}
