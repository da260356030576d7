import type { Node } from '../../engine/Node.ts';
import { BaseSettingPage } from '../../hall/me/settings/BaseSettingPage.ts';
import { generalPage } from '../../hall/me/settings/generalPage.ts';
import { formOf, UI_ANI_TYPE } from '../../ui/forms/UiFrmBase.ts';
import { group } from '../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../ui/kit/elements/buttons.ts';
import { dialog } from '../../ui/kit/elements/dialog.ts';
import { fieldsOf } from '../../ui/kit/layout.ts';

/** Creates a window with few settings. `contentY` is their vertical offset. */
export const settingDialog = (height: number, contentY: number) =>
  dialog(
    { size: [880, height], title: '设置' },
    { content: group({ at: [0, contentY] }, { 'general@': generalPage(['music', 'sound']) }), 'btnClose@': closeBtn() },
  );
export const plainSettingLayout = settingDialog(330, -160);

/** Settings window for cards, chess and the market game (`zzq`), which need fewer options than mahjong. */
export class PlainSetting extends formOf(plainSettingLayout) {
  private page!: BaseSettingPage;

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    fieldsOf(this.general, generalPage).ver.node.active = false;
    this.page = new BaseSettingPage(this.general);
  }

  override reload(): void {
    this.page.show();
  }
}
