/*
 * Builds a dialog with one row for each of five permissions and gives all rows the same tap
 * handler. The handler isn't told which row was tapped: it either opens the system settings or
 * shows a hint, depending on the device. The rows are therefore purely descriptive and hold no
 * permission state.
 */
import { isPhone } from '../../../core/tools/shareFor.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { image, text } from '../../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { badge } from '../../../ui/kit/elements/marks.ts';
import { col } from '../../../ui/kit/elements/rows.ts';
import { rowCard } from '../../../ui/kit/elements/surfaces.ts';
import { INK, LACQUER } from '../../../ui/kit/palette.ts';

/**
 * Positions in a row are derived from this width: the icon is at -350 + 46 = -304 and the badge at
 * 350 - 70 = 280. In the dialog of 780, a margin of 40 remains on each side.
 */
const ROW_WIDTH = 700;

/** A permission, and why the game needs it. */
const permissionRow = (icon: string, name: string, use: string) =>
  rowCard(
    { size: [ROW_WIDTH, 76] },
    {
      icon: image(`art://glyph-${icon}`, { at: [-ROW_WIDTH / 2 + 46, 0], size: [40, 40], color: LACQUER[1] }),
      name: text(name, { at: [-ROW_WIDTH / 2 + 88, 15], anchor: [0, 0.5], weight: 700 }),
      use: text(use, { at: [-ROW_WIDTH / 2 + 88, -17], anchor: [0, 0.5], fontSize: 20, color: INK.second }),
      go: badge('去设置', 'jade', { at: [ROW_WIDTH / 2 - 70, 0] }),
    },
  );

/**
 * The init method makes every child of btns tappable, so anything added to this column also leads
 * to the settings.
 */
const layout = dialog(
  { size: [780, 560], title: '隐私权限管理' },
  {
    'btns@': col(
      { at: [0, -32], gap: 12 },
      {
        position: permissionRow('location', '位置信息', '好友房防作弊，查看附近的牌友'),
        microphone: permissionRow('microphone', '麦克风', '牌局中发送语音'),
        album: permissionRow('album', '相册', '更换头像，保存分享图片'),
        camera: permissionRow('camera', '相机', '拍摄头像'),
        notice: permissionRow('bell', '消息通知', '比赛开始与活动提醒'),
      },
    ),
    'btnClose@': closeBtn(),
  },
);

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiPrivacyManagement: uiPrivacyManagement;
  }
}

/** Lists the app's permissions. On phones, all of them are changed on the app's page in the system settings. */
@window('hall_popups://uiPrivacyManagement', layout)
export class uiPrivacyManagement extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    // The listener is on the row itself, so a tap needn't hit the badge.
    for (const button of this.btns.children) UIEventListener.Get(button).Click(changePermissions);
  }
}

/** Browsers and mini-game platforms manage the permissions themselves, and don't let the game open their settings. */
function changePermissions(): void {
  // openSetting gets no argument, since one page covers all the permissions.
  if (isPhone()) hub.GSdkHelper.openSetting();
  else hub.UiToast.showToast('请在浏览器或当前应用的设置中更改权限');
}
