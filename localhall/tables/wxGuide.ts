import type { TableRows } from '../resources.ts';

const step = (id: number, title: string, picture: string, x: number, y: number, drag?: number) => ({
  id,
  title,
  step_img: `art://guide-phone-${picture}`,
  hand_pos: { x, y, drag },
  move_time: 0.8,
  wait_time: 1.2,
});

/** Shows players how to add the game to the platform's favorites, and to the desktop. */
export const wxGuide: TableRows<'wxGuide'> = {
  id: 'id',
  rows: [
    { id: 1, title: '收藏游戏', step_ids: [2, 3, 4] },
    step(2, '点右上角的菜单', 'menu', 41, 163),
    step(3, '选择收藏', 'favourite', -21, -66, 1),
    step(4, '收藏成功', 'done', 60, -40),
    { id: 6, title: '添加到桌面', step_ids: [2, 8, 9] },
    step(8, '选择添加到桌面', 'desktop', 22, -66, 1),
    step(9, '添加成功', 'done', 60, -40),
  ],
};
