/*
 * Shows a short text as a banner, together with the sound for the start of a game. The callback is
 * handed to the inherited `announce`, which lets `steps.ts` wait until the text has disappeared.
 */
import { hub } from '../../../hub.ts';
import { bannerLayout, StartBanner } from '../../../table/screens/uigameStartAction.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uigameStartAction_zzq: uigameStartAction_zzq;
  }
}

/** Announces the start of the game, or of a round. */
@window('ui_zzq://uigameStartAction_zzq', bannerLayout)
export class uigameStartAction_zzq extends StartBanner {
  override reload(words = '', onEnd: () => void = () => {}): void {
    this.words.text = words;
    hub.AudioHelper.Self?.playClip(AudioName.game_start);
    this.announce(onEnd);
  }
}
