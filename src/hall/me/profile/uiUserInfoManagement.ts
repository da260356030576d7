/*
 * Builds a menu window from the `LINKS` table: the layout makes one button for each entry, and
 * `init` gives each button the action of the entry at the same position. The link to the profile
 * swaps windows itself, while the others use handlers made by `openRecords`.
 */
import { globalData } from '../../../core/state/GlobalData.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { btn, closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { col } from '../../../ui/kit/elements/rows.ts';
import { openRecords } from '../settings/openRecords.ts';
import { RecordType } from '../settings/SettingService.ts';

/**
 * The `openRecords` calls run once, when the module loads, and return the click handlers.
 * `openProfile` can be named before its definition because function declarations are hoisted.
 */
const LINKS = [
  { label: '个人信息', open: openProfile },
  { label: '登录信息', open: openRecords(RecordType.LOGINS, '查询登录信息') },
  { label: '物品信息', open: openRecords(RecordType.ITEMS, '查询物品信息') },
  { label: '充值消费记录', open: openRecords(RecordType.PAYMENTS, '查询充值消费记录') },
  { label: '钻石记录', open: openRecords(RecordType.DIAMONDS, '查询钻石记录') },
];

const layout = dialog(
  { size: [560, 560], title: '个人信息管理' },
  {
    'btns@': col(
      { at: [0, -28], gap: 16 },
      Object.fromEntries(
        LINKS.map(({ label }, index) => [
          `show${index}`,
          btn(label, { size: [360, 66], color: 'paper', fontSize: 26 }),
        ]),
      ),
    ),
    'btnClose@': closeBtn(),
  },
);

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiUserInfoManagement: uiUserInfoManagement;
  }
}

/** Links to the player's profile and to the records about them, such as logins and payments. */
@window('hall_profile://uiUserInfoManagement', layout)
export class uiUserInfoManagement extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    // Buttons are matched to links by position alone. Another child in `btns` would shift the
    // actions or, at the end, find no entry and throw.
    for (const [index, button] of this.btns.children.entries())
      UIEventListener.Get(button).Click(LINKS[index]!.open, AudioName.btnclose);
  }
}

function openProfile(): void {
  hub.uiManager.HideFrm('uiUserInfoManagement');
  // The profile window is hidden first and then shown with the player's own id, whichever id it
  // was opened with before.
  hub.uiManager.HideFrm('UiUserHome');
  showForm('UiUserHome', { uid: globalData.myUid });
}
