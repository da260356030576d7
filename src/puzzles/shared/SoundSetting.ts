/*
 * Reuses the plain settings window for games that need music and sound settings only, by hiding
 * the voice controls after the base class has set itself up.
 */
import type { Node } from '../../engine/Node.ts';
import { generalPage } from '../../hall/me/settings/generalPage.ts';
import { PlainSetting, settingDialog } from '../../table/settings/PlainSetting.ts';
import { fieldsOf } from '../../ui/kit/layout.ts';

export const settingLayout = settingDialog(240, -206);

/** Settings for music and sounds. */
export class SoundSetting extends PlainSetting {
  override init(node: Node): void {
    super.init(node);
    const { voices, voiceCell } = fieldsOf(this.general, generalPage);
    voices.active = voiceCell.active = false;
  }
}
