/*
 * Registers the game's settings window, whose layout and behaviour come unchanged from the shared
 * `SoundSetting`.
 */
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { SoundSetting, settingLayout } from '../../shared/SoundSetting.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlSetting: c10ttlSetting;
  }
}

@window('ui_c10ttl://c10ttlSetting', settingLayout)
export class c10ttlSetting extends SoundSetting {}
