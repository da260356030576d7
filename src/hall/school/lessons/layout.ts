/*
 * Describes the screen of the teaching hall as one tree: a background, three pages, a menu with
 * three tabs on the left, and a bar at the top. The pages lie in the same area, one over the
 * other, so only one of them can sensibly be visible at a time. Pages 2 and 3 also hold a note for
 * when they have nothing to show.
 */
import { group, screen } from '../../../ui/kit/elements/basic.ts';
import { backBtn } from '../../../ui/kit/elements/buttons.ts';
import { emptyNote } from '../../../ui/kit/elements/emptyNote.ts';
import { skeleton } from '../../../ui/kit/elements/figures.ts';
import { tabs } from '../../../ui/kit/elements/inputs.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { screenName, screenTop } from '../../../ui/kit/elements/screenTop.ts';
import { scroll } from '../../../ui/kit/elements/scroll.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { hallBg } from '../../widgets/HallBgComp.ts';
import { lessonCard } from './lessons.ts';
import { liveBtn } from './lives.ts';

/**
 * The menu uses the same height, so it stays level with the pages if this changes.
 */
const PAGE_SIZE = [992, 572] as const;
const pageArea = { at: [122, -56], size: PAGE_SIZE } as const;
/**
 * Shared by the lesson cards and the videos. Page 1 adds `fit: false` to it, while `upView` starts
 * without children.
 */
const gridLayout = { kind: 'grid', spacingX: 16, spacingY: 16 } as const;

/**
 * The menu's ground is anchored at its right edge, so its 800 units extend to the left only: from
 * -515 + 117 = -398 to -1198.
 */
export const schoolLayout = screen({
  bg: hallBg,
  'page1@': autoLayout(
    { ...pageArea, layout: { ...gridLayout, fit: false } },
    { peng: lessonCard('peng'), agang: lessonCard('agang'), mgang: lessonCard('mgang'), bgang: lessonCard('bgang') },
  ),
  'page2@': group(pageArea, {
    'noVideos@': emptyNote('视频准备中'),
    'up@': group(
      {},
      {
        'video_mask@ScrollView': scroll(
          { size: PAGE_SIZE, flow: 0 },
          { 'upView@': autoLayout({ size: PAGE_SIZE, layout: gridLayout }, {}) },
        ),
      },
    ),
  }),
  'page3@': group(pageArea, {
    'noLives@': emptyNote('暂时没有直播'),
    lives: autoLayout(
      { layout: { spacingX: 16 } },
      {
        'btn_testopenLive@': liveBtn('testopenLive'),
        'btn_zhib2@': liveBtn('zhib2'),
        'btn_zhib1@': liveBtn('zhib1'),
      },
    ),
  }),
  // The menu on the left side of the teaching hall. Its background continues to the edge of the screen, however far
  // away that is.
  'left@': group(
    { at: [-515, -56], size: [250, PAGE_SIZE[1]] },
    {
      ground: darkPanel({ at: [117, 0], anchor: [1, 0.5], size: [800, PAGE_SIZE[1]], radius: 18 }, {}),
      'tabMenu@ToggleContainer': tabs(['操作课堂', '教学视频', '直播课堂'], {
        at: [-6, 160],
        upright: true,
        tab: [200, 64],
        gap: 12,
      }),
      teacher: skeleton('art://cat-pointing', { at: [-6, -136], scale: 0.48, loop: 'animation' }),
    },
  ),
  'top@': screenTop({
    'btnBack@': backBtn(),
    title: screenName('麻将学院'),
  }),
});
