/*
 * Describes the mailbox as a tree of nodes: the list with its buttons on the left, the card of the
 * chosen mail on the right. `UiHallMail` reaches the parts by the names before the `@`, so both
 * must be renamed together. Some parts are alternatives that take up the same space, and that
 * class decides which of them is visible.
 */
import { answerNote } from '../../../ui/kit/elements/answerNote.ts';
import { heading, image, rich, text } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { labelledCheck } from '../../../ui/kit/elements/labelledCheck.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { autoLayout, row } from '../../../ui/kit/elements/rows.ts';
import { scroll } from '../../../ui/kit/elements/scroll.ts';
import { card, tray } from '../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { solidColor } from '../../../ui/kit/skins/parts.ts';
import { mailRow } from './MailItem.ts';

/**
 * Both text areas use this. The width equals that of the scroll views, so lines wrap at their
 * edge.
 */
const body = { size: [556, 30], fit: 'wrap', align: 'left', fontSize: 22, lineHeight: 1.5 } as const;
const sender = { fontSize: 20, color: INK.second } as const;
const line = solidColor('#E0BF85', 1);

/**
 * The list is as wide as a `mailRow`, 384, and so are the two buttons below it: 184 + 16 + 184. In
 * the card, `leftLayout1` reaches from 161 down to -55 and ends above the gifts, whose tray starts
 * at -88. `leftLayout2` goes down to -127 and would overlap the tray, so it is for mails without
 * gifts. The height of `sendNode` is set in code to fit below either area. The delete and claim
 * buttons share one place, and only one of them is shown at a time.
 */
export const mailLayout = dialog(
  { size: [1094, 604], title: '邮件' },
  {
    'leftList@ListView': list({ at: [-330, 44], size: [384, 338], item: mailRow }),
    'tog_delete@Toggle': labelledCheck('领取后删除', { at: [-496, -158] }),
    'loadingMore@': text('加载中...', { ...sender, at: [-142, -158], anchor: [1, 0.5], hidden: true }),
    leftButtons: row(
      { at: [-330, -228], gap: 16 },
      {
        'btn_fast@': btn('快速开始', { color: 'paper', size: [184, 60] }),
        'btn_getAll@': btn('一键领取', { color: 'jade', size: [184, 60] }),
      },
    ),
    'note@AnswerNote': answerNote('信箱空空，暂无邮件', { at: [0, 10] }),
    'mailDetailNode@': card(
      { at: [214, -30], size: [612, 486] },
      {
        'title@Label': heading('', { at: [-278, 206], anchor: [0, 0.5] }),
        'valid_time@Label': text('', {
          at: [278, 204],
          anchor: [1, 0.5],
          color: INK.warning,
          fontSize: 20,
          weight: 700,
        }),
        headLine: image(line, { at: [0, 178], size: [556, 2] }),
        'leftLayout1@ScrollView': scroll(
          { at: [0, 53], size: [556, 216], flow: 0 },
          { 'leftContent1@RichText': rich('', body) },
        ),
        'leftLayout2@ScrollView': scroll(
          { at: [0, 18], size: [556, 290], flow: 0 },
          { 'leftContent2@RichText': rich('', body) },
        ),
        'sendNode@': autoLayout(
          { at: [278, 0], anchor: [1, 0.5], layout: {} },
          { from: text('发件人：', sender), 'sender@Label': text('', sender) },
        ),
        'lineNode@': tray(
          { at: [0, -134], size: [572, 92] },
          { 'giftsLayout@': autoLayout({ layout: { spacingX: 14, room: 550 } }, {}) },
        ),
        'btn_delete@': btn('删除', { color: 'red', at: [0, -211], size: [220, 54] }),
        'btn_get@': btn('领取', { at: [0, -211], size: [220, 54] }),
      },
    ),
    'btnClose@': closeBtn(),
  },
);
