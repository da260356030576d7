/*
 * Registers a poker settings window that takes its layout and behaviour unchanged from the plain
 * one.
 */
import { PlainSetting, plainSettingLayout } from '../../table/settings/PlainSetting.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    UiPokerSetting: UiPokerSetting;
  }
}

@window('ui_poker://UiPokerSetting', plainSettingLayout)
export class UiPokerSetting extends PlainSetting {}
