import type { Node } from '../../engine/Node.ts';
import { BaseSettingPage } from '../../hall/me/settings/BaseSettingPage.ts';
import { generalPage } from '../../hall/me/settings/generalPage.ts';
import { formOf, UI_ANI_TYPE } from '../../ui/forms/UiFrmBase.ts';
import { group } from '../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../ui/kit/elements/buttons.ts';
import { dialog } from '../../ui/kit/elements/dialog.ts';
import { fieldsOf } from '../../ui/kit/layout.ts';

export const settingLayout = dialog(
  { size: [880, 240], title: '设置' },
  { 'content@': group({ at: [0, -206] }, { 'general@': generalPage(['music', 'sound']) }), 'btnClose@': closeBtn() },
);

/** Settings for music and sounds. */
export class SoundSetting extends formOf(settingLayout) {
  private page!: BaseSettingPage;

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    // The page belongs to the hall's settings. Hide everything on it except music and sounds.
    const { ver, voices, voiceCell } = fieldsOf(this.general, generalPage);
    for (const node of [ver.node, voices, voiceCell]) node.active = false;
    this.page = new BaseSettingPage(this.general);
  }

  override reload(): void {
    this.page.show();
  }
}
