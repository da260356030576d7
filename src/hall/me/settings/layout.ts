/*
 * Describes the settings window: tabs and a column of action buttons on the left, the pages on the
 * right. The pages share one place in `content`, and `UiHallSetting` shows one of them at a time.
 * It finds the page by the index of the chosen tab, so the order of the tab titles must match its
 * `pages` array. `shortListNode` has no tab of its own, because it can only take the place of the
 * first page. The names before `@` are the fields that the window's class reads.
 */
import { group, text } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { tabs } from '../../../ui/kit/elements/inputs.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { generalPage } from './generalPage.ts';
import { equipPage } from './MjEquipPage.ts';
import { privacyPage } from './privacyPage.ts';

/**
 * The buttons are as wide as the tabs above them, 172, so both line up at x = -430.
 */
const side = { size: [172, 58], fontSize: 24 } as const;

export const settingLayout = dialog(
  { size: [1094, 604], title: '设置' },
  {
    'togGroup@ToggleContainer': tabs(['常规设置', '桌面牌背', '隐私管理'], {
      at: [-430, 92],
      tab: [172, 70],
      upright: true,
    }),
    actions: autoLayout(
      {
        at: [-430, -278],
        anchor: [0.5, 0],
        size: [172, 260],
        layout: { kind: 'column', spacingY: 10, align: 'end', fit: false },
      },
      {
        'btn_kefu@': btn('联系客服', { ...side, color: 'jade' }),
        'btn_xiufu@': btn('修复游戏', { ...side, color: 'paper' }),
        'btn_exit@': btn(
          '',
          { ...side, color: 'red' },
          { 'exitLab@Label': text('', { fontSize: 24, color: '#ffffff' }) },
        ),
        'btn_zhuxiao@': btn(
          '',
          { ...side, color: 'paper' },
          {
            'cancelLab@Label': text('注销账号', { fontSize: 22 }),
            'cancelTime@Label': text('', {
              at: [0, -13],
              size: [154, 24],
              fit: 'shrink',
              fontSize: 20,
              hidden: true,
            }),
          },
        ),
      },
    ),
    'content@': group(
      { at: [98, -30] },
      {
        'generalNode@': generalPage(['music', 'sound', 'chupai', 'chupaifangda', 'paifangda', 'fangyan']),
        'equipNode@': equipPage(),
        'privacyNode@': privacyPage(),
        'shortListNode@': generalPage(['music', 'sound']),
      },
    ),
    'btnClose@': closeBtn(),
  },
);
