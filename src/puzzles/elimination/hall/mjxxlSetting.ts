/*
 * Offers the shared sound settings as a form of this game, with nothing added.
 */
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { SoundSetting, settingLayout } from '../../shared/SoundSetting.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    mjxxlSetting: mjxxlSetting;
  }
}

@window('ui_mjxxl://mjxxlSetting', settingLayout)
export class mjxxlSetting extends SoundSetting {}
