import { AppConfig } from '../../../core/config/AppConfig.ts';
import { settingHelper } from '../../../core/records/SettingHelper.ts';
import type { Node } from '../../../engine/Node.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { Toggle } from '../../../engine/widgets/Toggle.ts';
import { hub } from '../../../hub.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';

/** The setting that each switch changes. */
const OPTIONS = {
  music: 'game_music',
  sound: 'game_sound',
  frame: 'frame_rate',
  chupai: 'chupai_click',
  chupaifangda: 'chupaifangda',
  paifangda: 'paimian_select',
  fangyan: 'use_fangyan',
  hupaizhendong: 'hupai_zhendong',
} as const;
export type OptionName = keyof typeof OPTIONS;

const VOICES = { shengdao_nan: 1, shengdao_nv: 0 };

/** Page with switches for the player's settings. */
export class BaseSettingPage {
  private readonly options: [toggle: Toggle, read: () => boolean][] = [];

  constructor(readonly node: Node) {
    for (const child of node.child('toggles')!.children) {
      const setting = OPTIONS[child.name as OptionName];
      const toggle = child.component(Toggle);
      if (setting && toggle)
        this.bind(
          toggle,
          () => settingHelper[setting],
          (isOn) => {
            settingHelper[setting] = isOn;
          },
        );
    }
    for (const [name, voice] of Object.entries(VOICES)) {
      const toggle = node.find(`shengdao/ToggleGroup/${name}`)!.component(Toggle)!;
      this.bind(
        toggle,
        () => settingHelper.shengdao === voice,
        () => {
          settingHelper.shengdao = voice;
        },
        true,
      );
    }
    const { ENV, ApkID, versionCode, VERSION, CONFIGVER } = AppConfig;
    node.child('ver')!.component(Label)!.text = `版本 ${[ENV, ApkID, versionCode, VERSION, CONFIGVER].join('.')}`;
  }

  show(): void {
    this.node.active = true;
    for (const [toggle, read] of this.options) toggle.setSilently(read());
  }

  hide(): void {
    this.node.active = false;
  }

  private bind(toggle: Toggle, read: () => boolean, write: (isOn: boolean) => void, isChoice = false): void {
    this.options.push([toggle, read]);
    toggle.changed.on((isOn) => {
      // Ignore the option that is switched off automatically when the player selects the other one.
      if (isChoice && !isOn) return;
      write(isOn);
      hub.AudioHelper.Self?.playClip(AudioName.btnclose);
    });
  }
}
