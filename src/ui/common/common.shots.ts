/*
 * Puts windows and bubbles on the screen with sample content, one function per entry of `shots`.
 * Plain forms are opened with their arguments, while forms that are configured through methods get
 * a setup callback. Bubbles need a node to point at, which `cell` adds to the scene. Long display
 * times keep the content visible.
 */
import { commonPropToast } from '../../core/tools/bubbles.ts';
import { openForm } from '../../demo/shots.ts';
import { app } from '../../engine/app.ts';
import type { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import { showAndSetUp } from '../forms/showForm.ts';
import { image, screen } from '../kit/elements/basic.ts';
import { rewardCell } from '../kit/elements/rewards.ts';
import { buildNode } from '../kit/layout.ts';
import type { uiSmallTip } from './uiSmallTip.ts';

/**
 * The doubled backslash leaves a literal backslash and n in the string, which the bubble turns
 * into a line break.
 */
const desc = '使用后可在血战到底中获得一次双倍结算，<color=#FFD964>连胜</c>时效果翻倍。\\n有效期七天，过期作废';

const long =
  '您的账号在另一台设备上登录，如果不是本人操作，请尽快修改密码并联系客服，以免造成金币、钻石或其他道具的损失。';

/** Adds a cell to which a bubble can be attached. */
function cell(x: number, y: number): Node {
  const layout = screen({
    night: image('art://hall-night'),
    cell: rewardCell({ at: [x, y], icon: 'art://item-hammer' }),
  });
  return buildNode(layout, 'scene', app.scene.canvas).child('cell')!;
}

async function smallTip(id: number, des: string, at: readonly [x: number, y: number]): Promise<void> {
  const layout = await hub.assetHelper.load_res('ui_common://prefab/uismalltip', 'prefab');
  // The small tip is a bare prefab, so it is built directly into the canvas and set up through its
  // component's `init`.
  const node = buildNode(layout!, 'tip', app.scene.canvas);
  node.setPosition(...at);
  node.component<uiSmallTip>('uiSmallTip')!.init({ id, des, stay_time: 9, trigger_num: 1 });
}

export const shots = {
  UiHallTip: () =>
    showAndSetUp('UiHallTip', (tip) => {
      // The text brings its own color tag, so it is passed as raw and not wrapped in the dialog's
      // color.
      tip.setMessage('您的金币不足，无法进入<color=#C2352A>高级场</c>，是否前往商城补充金币？', true);
      tip.setBtnText('立即前往', '再想想', 5);
    }),
  UiToast: () => openForm('UiToast', '奖励已放入背包', 9),
  longToast: () => openForm('UiToast', long, 9),
  longTip: () =>
    showAndSetUp('UiHallTip', (tip) => {
      // Long enough to need scrolling: at font size 26, a line of 540 holds about 20 characters,
      // so these 162 characters take about nine lines, more than the visible height of 178.
      tip.setMessage(long.repeat(3));
      tip.setBtnText('确定');
    }),
  UiWaiting: () => openForm('UiWaiting', '登录中，请稍后...', 9),
  UiPropToast: () =>
    commonPropToast(
      'ui_common://prefab/uiproptoast',
      'UiPropToast',
      { title: '小铁锤', desc },
      cell(0, 60),
      3,
      -1,
      true,
    ),
  UiPropToast_New: () => {
    // Without a title, its label is hidden. The cell lies so far to the right that a bubble 400
    // wide has no room beside it.
    const tip = { title: '', desc, url: 'art://item-hammer' };
    commonPropToast('ui_common://prefab/uiproptoast_new', 'UiPropToast_New', tip, cell(480, -300), 2, -1, true);
  },
  uisubmenu: () => commonPropToast('ui_common://prefab/uisubmenu', 'uisubmenu', {}, cell(-400, 260), 3, -1, true),
  uiSmallTip: async () => {
    cell(0, 0);
    await smallTip(1, '登录领好礼', [0, 0]);
    await smallTip(2, '点击头像同步微信昵称', [260, 40]);
  },
  uiGameShare: () => openForm('uiGameShare', { url: 'art://hall-day', st: 1 }),
  uiClickAnim: () => {
    cell(0, 0);
    // Repeats the effect, because a single one is over within half a second.
    showAndSetUp('uiClickAnim', (layer) => setInterval(() => layer.showClickAnim({ x: 200, y: 100 }), 300));
  },
};
