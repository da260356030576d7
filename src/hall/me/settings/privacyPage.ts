/*
 * Shows buttons for the player's records and for policy documents, and connects each to what it
 * opens. The keys given to `buttonGrid` become the names of the buttons, and the constructor uses
 * those names to find the functions in `ACTIONS`. A new button therefore needs the same key in
 * both places.
 */
import { globalData } from '../../../core/state/GlobalData.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { group, heading } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { showHelp } from '../../widgets/showHelp.ts';
import { openRecords } from './openRecords.ts';
import { RecordType } from './SettingService.ts';

const SPACING = { x: 209, y: 86 };

const COLUMN_COUNT = 4;

/** Buttons in rows of four. `labels` contains the text of each button by its name. */
function buttonGrid(at: readonly [number, number], labels: Record<string, string>) {
  const buttons = Object.entries(labels).map(([name, label], index) => {
    const column = index % COLUMN_COUNT;
    const row = Math.floor(index / COLUMN_COUNT);
    // Index 5 is column 1, row 1, so it lies at (209, -86) from the first button, whose centre is
    // the group's origin.
    const position = [column * SPACING.x, -row * SPACING.y] as const;
    return [name, btn(label, { at: position, size: [195, 66], color: 'paper', fontSize: 22 })];
  });

  return group({ at }, Object.fromEntries(buttons));
}

/**
 * `btns3` completes the second row of `btns2`: column 2 is at -313 + 2 * 209 = 105, and row 1 at
 * -18 - 86 = -104. A seventh entry in `btns2` would land on the first button of `btns3`.
 */
export const privacyPage = () =>
  group(
    { hidden: true },
    {
      own: heading('我的信息', { at: [-410, 192], anchor: [0, 0.5] }),
      'btns1@': buttonGrid([-313, 134], {
        cxgrxx: '个人信息',
        cxdlxx: '登录记录',
        cxwpxx: '物品记录',
        cxczxfjl: '充值消费记录',
      }),
      documents: heading('协议与政策', { at: [-410, 40], anchor: [0, 0.5] }),
      'btns2@': buttonGrid([-313, -18], {
        yszc: '隐私政策',
        yxtk: '免责条款',
        yhxy: '用户协议',
        lsyx: '绿色游戏',
        jkyx: '健康游戏',
        wcnbh: '未成年人保护',
      }),
      'btns3@': buttonGrid([105, -104], { dsfxxgxqd: '第三方共享清单', ysjgrxxqd: '个人信息清单' }),
    },
  );

/**
 * Returns a function, so that the document opens on a tap and not while `ACTIONS` is being built.
 */
const openDocument = (id: number) => () => showHelp(id);

/**
 * The keys are plain strings, so the compiler doesn't report a button that has no entry here.
 */
const ACTIONS: Record<string, () => void> = {
  cxgrxx: () => {
    showForm('UiUserHome', { uid: globalData.myUid });
    // The other entries don't hide the settings window themselves.
    hub.uiManager.HideFrm('UiHallSetting');
  },
  cxdlxx: openRecords(RecordType.LOGINS, '查询登录信息'),
  cxwpxx: openRecords(RecordType.ITEMS, '查询物品信息'),
  cxczxfjl: openRecords(RecordType.PAYMENTS, '查询充值消费记录'),
  yszc: openDocument(2003),
  yxtk: openDocument(2004),
  yhxy: openDocument(2005),
  lsyx: openDocument(3008),
  jkyx: openDocument(3009),
  wcnbh: openDocument(3010),
  dsfxxgxqd: openDocument(5001),
  ysjgrxxqd: openDocument(5002),
};

/** Links to the data stored about the player, and to the agreements and policies. */
export class yinsiguanliPage {
  /**
   * The clicks are bound once, so `show` and `hide` only need to switch the node.
   */
  constructor(readonly node: Node) {
    const { btns1, btns2, btns3 } = fieldsOf(node, privacyPage);
    for (const button of [...btns1.children, ...btns2.children, ...btns3.children])
      UIEventListener.Get(button).Click(ACTIONS[button.name]!, AudioName.btnclose);
  }

  show(): void {
    this.node.active = true;
  }

  hide(): void {
    this.node.active = false;
  }
}
