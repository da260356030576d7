import { AppConfig } from '../../core/config/AppConfig.ts';
import type { Platform } from '../../engine/miniGame/host.ts';
import { platform } from './platform.ts';

/** Position and size in screen pixels, measured from the upper left corner. */
export type Place = Pick<WechatMinigame.OptionStyle, 'left' | 'top' | 'width' | 'height'>;

type ButtonKind = 'createUserInfoButton' | 'createFeedbackButton' | 'createOpenSettingButton';
type ButtonOf = { [Kind in ButtonKind]: ReturnType<Platform[Kind]> };
type Makers = { [Kind in ButtonKind]: (look: WechatMinigame.CreateOpenSettingButtonOption) => ButtonOf[Kind] };

/** The last two digits are the opacity. */
const TRANSPARENT = '#00000000';

/**
 * Invisible buttons of the mini-game platform, placed over the game's own buttons, because some platform features need
 * a tap on a platform button. There is one of each kind.
 */
export class NativeButtons {
  private readonly buttons: Partial<ButtonOf> = {};

  get<Kind extends ButtonKind>(kind: Kind): ButtonOf[Kind] | undefined {
    return this.buttons[kind];
  }

  /**
   * Creates a platform button at this place. It replaces the previous one of its kind, which was placed over a button
   * in another window.
   */
  create<Kind extends ButtonKind>(kind: Kind, place: Place): ButtonOf[Kind] | undefined {
    this.buttons[kind]?.destroy();
    const makers: Makers | undefined = platform();
    const style = { ...place, backgroundColor: TRANSPARENT };
    const button = makers?.[kind]({ type: 'image', image: AppConfig.TRANSPARENT_BTN_URL, style });
    if (button) this.buttons[kind] = button;
    return button;
  }

  /** Hides all platform buttons. Called when the scene changes, because the game's buttons below them disappear. */
  hideAll(): void {
    for (const button of Object.values(this.buttons)) button.hide();
  }
}
