import { AppConfig } from '../../../core/config/AppConfig.ts';
import { settingHelper } from '../../../core/records/SettingHelper.ts';
import type { Node } from '../../../engine/Node.ts';
import { Toggle } from '../../../engine/widgets/Toggle.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { generalPage } from './generalPage.ts';

/** The setting that each switch changes. */
const OPTIONS = {
  music: 'game_music',
  sound: 'game_sound',
  frame: 'frame_rate',
  chupai: 'chupai_click',
  chupaifangda: 'chupaifangda',
  paifangda: 'hasLargeFaces',
  fangyan: 'use_fangyan',
  hupaizhendong: 'hupai_zhendong',
} as const;
export type OptionName = keyof typeof OPTIONS;

/** Values of the setting `shengdao`. */
const Voice = { FEMALE: 0, MALE: 1 };

/** A toggle, and how its state is read from the settings. */
interface Option {
  toggle: Toggle;
  isOn(): boolean;
}

/** Page with switches for the player's settings. */
export class BaseSettingPage {
  private readonly options: Option[] = [];

  constructor(readonly node: Node) {
    const { toggles, male, female, ver } = fieldsOf(node, generalPage);

    // Each switch is named after its option.
    for (const child of toggles.children) {
      const setting = OPTIONS[child.name as OptionName];
      const toggle = child.component(Toggle);
      if (setting && toggle) this.connectSwitch(toggle, setting);
    }

    this.connectVoice(male, Voice.MALE);
    this.connectVoice(female, Voice.FEMALE);

    const { ENV, ApkID, versionCode, VERSION, CONFIGVER } = AppConfig;
    ver.text = `版本 ${[ENV, ApkID, versionCode, VERSION, CONFIGVER].join('.')}`;
  }

  show(): void {
    this.node.active = true;
    for (const { toggle, isOn } of this.options) toggle.setSilently(isOn());
  }

  hide(): void {
    this.node.active = false;
  }

  private connectSwitch(toggle: Toggle, setting: (typeof OPTIONS)[OptionName]): void {
    this.options.push({ toggle, isOn: () => settingHelper[setting] });
    toggle.changed.on((isOn) => {
      settingHelper[setting] = isOn;
    });
  }

  private connectVoice(toggle: Toggle, voice: number): void {
    this.options.push({ toggle, isOn: () => settingHelper.shengdao === voice });
    toggle.changed.on((isOn) => {
      // Choosing one voice also switches the toggle of the other one off. Only the chosen voice is saved.
      if (isOn) settingHelper.shengdao = voice;
    });
  }
}
