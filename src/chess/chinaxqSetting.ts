/*
 * Registers the settings window of the chess table, which adds nothing of its own to
 * `PlainSetting`.
 */
import { PlainSetting, plainSettingLayout } from '../table/settings/PlainSetting.ts';
import { window } from '../ui/forms/UI_CONFIG.ts';

declare module '../ui/forms/Forms.ts' {
  interface Forms {
    chinaxqSetting: chinaxqSetting;
  }
}

@window('ui_chinaxq://chinaxqSetting', plainSettingLayout)
export class chinaxqSetting extends PlainSetting {}
