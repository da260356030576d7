/*
 * Declares the identity dialog as a tree of elements, with the identity on the left and the
 * rewards on the right. `uiVerify` extends a form made from this tree and reaches the keys that
 * contain `@` as its fields: the part after `@` names the component it gets, and an empty part
 * gives the node itself. Renaming such a key therefore also means changing the window's code.
 */
import { group, heading, image, text } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { input } from '../../../ui/kit/elements/inputs.ts';
import { numberedKids } from '../../../ui/kit/elements/rows.ts';
import { card, tray } from '../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../ui/kit/palette.ts';

/**
 * The anchor puts `x` at the left edge of a caption. At -462 it lines up with the fields below,
 * which are centered at -247 and 430 wide: -247 - 215 = -462.
 */
const captionStyle = { anchor: [0, 0.5], fontSize: 22, color: INK.second } as const;
const fieldSize = { size: [430, 54] } as const;

/** Slot for one reward: its picture, with its name and quantity below. */
export const rewardSlot = () =>
  card(
    { size: [190, 160] },
    {
      'icon@Sprite': image('art://item-gift', { at: [0, 18], size: [88, 88] }),
      'name@Label': text('', { at: [0, -54], size: [176, 30], fit: 'shrink', fontSize: 20, weight: 700 }),
    },
  );

/**
 * `vertifyNode` and `provenNode` occupy the same area, and `showIdentity` makes one of them
 * visible. Four reward slots are built in any case; `showRewards` hides those without a reward.
 */
export const identityLayout = dialog(
  { size: [1000, 560], title: '实名认证', staysOpen: true },
  {
    hint: text('根据国家规定，参与网络游戏需要完成实名认证。您的信息只用于核验身份。', {
      at: [-232, 152],
      size: [460, 70],
      fit: 'wrap',
      align: 'left',
      fontSize: 20,
      color: INK.second,
    }),
    nameLabel: text('姓名', { ...captionStyle, at: [-462, 94] }),
    idLabel: text('证件号', { ...captionStyle, at: [-462, -10] }),
    'vertifyNode@': group(
      {},
      {
        'EditBox_name@EditBox': input({
          at: [-247, 44],
          ...fieldSize,
          placeholder: '请输入您的真实姓名',
          maxLength: 20,
        }),
        'EditBox_id@EditBox': input({
          at: [-247, -60],
          ...fieldSize,
          placeholder: '请输入您的身份证号',
          // Leaves room for the spaces in a pasted number.
          maxLength: 30,
        }),
        'btn_get@': btn('立即认证', { at: [-247, -158], size: [240, 68] }),
      },
    ),
    'provenNode@': group(
      { hidden: true },
      {
        'EditBox_name_end@': tray({ at: [-247, 44], ...fieldSize }, { 'provenName@Label': text('') }),
        'EditBox_id_end@': tray({ at: [-247, -60], ...fieldSize }, { 'provenId@Label': text('') }),
        done: text('您已完成实名认证', { at: [-247, -150], weight: 700, color: '#128562' }),
      },
    ),
    rewards: card(
      { at: [250, -31], size: [440, 446] },
      {
        head: heading('认证礼包', { at: [0, 186] }),
        'rewardNode@': numberedKids(4, rewardSlot, { at: [-33, 42] }),
      },
    ),
    'btnClose@': closeBtn(),
  },
);
