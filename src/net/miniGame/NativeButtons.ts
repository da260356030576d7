import { AppConfig } from '../../core/config/AppConfig.ts';
import { type NativeButton, type Place, type Platform, platform } from './platform.ts';

type ButtonKind = keyof Platform & `create${string}Button`;
export type TapHandler = (result: any) => void;

/**
 * Invisible buttons of the mini-game platform, placed over the game's own buttons, because some platform features need
 * a tap on a platform button. There is one of each kind.
 */
export class NativeButtons {
  private readonly buttons = new Map<ButtonKind, NativeButton>();

  get(kind: ButtonKind): NativeButton | undefined {
    return this.buttons.get(kind);
  }

  /**
   * Creates a platform button at this place. It replaces the previous one of its kind, which was placed over a button
   * in another window.
   */
  create(kind: ButtonKind, style: Place): NativeButton | undefined {
    this.buttons.get(kind)?.destroy();
    const button = platform()?.[kind]({ type: 'image', image: AppConfig.TRANSPARENT_BTN_URL, style });
    if (button) this.buttons.set(kind, button);
    return button;
  }

  /** Hides all platform buttons. Called when the scene changes, because the game's buttons below them disappear. */
  hideAll(): void {
    for (const button of this.buttons.values()) button.hide();
  }
}
