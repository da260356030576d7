/*
 * Declares the window that shows the result of a hand as one tree of elements, without any logic.
 * The four rows start as empty groups, so their content has to be added by whoever builds the
 * window. Buttons, insurance, ball and refill card come from shared helpers, placed here by
 * coordinates relative to the window.
 */
import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { activityStrip } from '../../hall/activities/bars/strip.ts';
import { group } from '../../ui/kit/elements/basic.ts';
import { btn, closeBtn, roundBtn } from '../../ui/kit/elements/buttons.ts';
import { dialog } from '../../ui/kit/elements/dialog.ts';
import { numberedKids } from '../../ui/kit/elements/rows.ts';
import { beastBall } from '../beasts/BeastBall.ts';
import { insuranceElements } from '../coins/insuranceParts.ts';
import { refillCardParts } from '../coins/refillCard.ts';
import { roundBtns } from '../coins/roundBtns.ts';
import { nextHandLayout } from '../start/startLayout.ts';

/** Vertical position of the first of four rows, and the distance from one row to the next. */
export const ROW_POSITIONS = { top: 179, step: 101 } as const;

/**
 * With a top of 179 and a step of 101, the rows sit at 179, 78, -23 and -124, above the bar at
 * -250. The window's left edge is at -560, and the activity strip, 76 wide around -600, ends at
 * -562, just outside it. Entries spread in later replace earlier ones with the same key, so keys
 * must stay distinct.
 */
export const settlementLayout = dialog(
  { size: [1120, 628], title: '本局结算', staysOpen: true },
  {
    'rows@': numberedKids(4, () => group({}, {}), { at: [0, ROW_POSITIONS.top], step: [0, -ROW_POSITIONS.step] }),
    bar: group(
      { at: [0, -250] },
      {
        'btnHall@': btn('返回大厅', { at: [-350, 0], color: 'paper', size: [150, 66], fontSize: 28 }),
        'btndetail@': btn('详情', { at: [-215, 0], color: 'jade', size: [100, 66], fontSize: 28 }),
        'next@': nextHandLayout,
        ...roundBtns,
      },
    ),
    'btnHide@': roundBtn('art://glyph-eye', { edge: { right: 86, top: 11 }, size: [52, 52] }),
    'btn_share@': roundBtn('art://glyph-share', { edge: { right: 148, top: 11 }, size: [52, 52] }),
    'activeBtnArr@ActivityBtnEnter': activityStrip({
      scene: SCENE_TYPE.SETTLEMENT,
      // The activities' buttons are narrow enough for the space that the narrowest screen leaves next to this window.
      at: [-600, 60],
      size: [76, 380],
      scale: 0.86,
      kind: 'column',
    }),
    ...insuranceElements([-520, 277]),
    'ball@BeastBall': beastBall({ at: [-484, -232] }, { opensRoom: true }),
    ...refillCardParts([484, -236]),
    'btnClose@': closeBtn(),
  },
);
