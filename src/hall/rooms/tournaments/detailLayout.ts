/*
 * Describes the tournament dialog as a tree: the start time on the left, the first three prizes
 * and the buttons on the right, and the page with prizes and rules as the last child. Names with
 * an `@` become fields that `MatchRewardAndDetailWindow` fills, even when they are nested, such as
 * `num_tips` and `txt_cost`; names without it are fixed decoration. Texts start empty, because the
 * window sets them once it has a record.
 */
import { group, image, rich, text } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn, plateTextStyle, roundBtn } from '../../../ui/kit/elements/buttons.ts';
import { changingTitle, dialog } from '../../../ui/kit/elements/dialog.ts';
import { card, darkPanel, rowCard } from '../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { prizePage } from './prizePage.ts';

/**
 * The window also uses the height to choose the plate when it switches the enrol button between
 * gold and off, so both have to share this value.
 */
export const ENROL_BUTTON_SIZE = [340, 104] as const;
const MEDALS = ['gold', 'silver', 'bronze'] as const;
/**
 * Rows are 80 apart: indexes 0, 1 and 2 give y = 112, 32 and -48. With a row height of 68, that
 * leaves gaps of 12.
 */
const prizePosition = (index: number) => [250, 112 - index * 80] as const;

const prizeRow = (index: number) =>
  rowCard(
    { at: prizePosition(index), size: [460, 68] },
    { medal: image(`art://item-medal-${MEDALS[index]}`, { at: [-190, 0], size: [54, 54] }) },
  );

/**
 * Prize names are siblings of the rows, so they need dialog coordinates. The centre is x = 270 and
 * the width 340, so a name spans 100 to 440, clear of the medal, which ends at 87. Longer names
 * shrink to fit.
 */
const prizeName = (index: number) => {
  const [x, y] = prizePosition(index);
  return text('', { at: [x + 20, y], size: [340, 40], fontSize: 26, weight: 900, color: '#E0701A', fit: 'shrink' });
};

/**
 * `btn_enroll`, `btn_quit` and `btn_enroll_no` share the position [250, -200], which works because
 * the window's `updateButtons` activates exactly one of them. `enroll_ok` and `enroll_no` likewise
 * take turns inside the enrol button.
 */
export const detailLayout = dialog(
  { size: [1060, 610], title: '', staysOpen: true },
  {
    'labelTitle@Label': changingTitle(610),
    start: card(
      { at: [-260, -30], size: [460, 470] },
      {
        rays: image('art://light-rays', { at: [0, 20], size: [420, 420], opacity: 90 }),
        trophy: image('art://game-trophy', { at: [0, 20], size: [300, 256] }),
        'startHeading@Label': text('', { at: [0, 211], fontSize: 22, color: INK.second }),
        'matchinfo@Label': text('', { at: [0, 178], weight: 900, fontSize: 36, color: '#7C0F18' }),
        'tipsBar@': darkPanel(
          { at: [0, -190], size: [430, 56], hidden: true },
          { 'num_tips@RichText': rich('', { fontSize: 24, weight: 700 }) },
        ),
      },
    ),
    'anchorIDBG@': group(
      { at: [-260, -162], hidden: true },
      { 'anchorID@Label': text('', { fontSize: 22, color: INK.second }) },
    ),
    heading: text('前三名奖励', { at: [40, 186], anchor: [0, 0.5], font: 'title', fontSize: 28, color: '#7C0F18' }),
    first: prizeRow(0),
    'txt_reward1@Label': prizeName(0),
    second: prizeRow(1),
    'txt_reward2@Label': prizeName(1),
    third: prizeRow(2),
    'txt_reward3@Label': prizeName(2),
    'btn_des@': btn('奖励与规则', { at: [394, 188], size: [170, 48], fontSize: 22, color: 'paper' }),
    'btn_enroll@': btn(
      '',
      { at: [250, -200], size: ENROL_BUTTON_SIZE },
      {
        'enroll_ok@': group(
          {},
          {
            words: text('报名', { ...plateTextStyle('gold', 42), at: [0, 18] }),
            'txt_cost@Label': text('', { at: [0, -20], fontSize: 24, weight: 900, color: '#5A1E02' }),
          },
        ),
        'enroll_no@': group(
          {},
          {
            'tips@Label': text('', {
              at: [0, 4],
              size: [300, 80],
              fontSize: 22,
              weight: 900,
              color: '#5A1E02',
              fit: 'wrap',
            }),
          },
        ),
      },
    ),
    'btn_info@': roundBtn('art://glyph-info', { at: [458, -196], size: [48, 48] }),
    'btn_quit@': btn('退赛', { at: [250, -200], size: [300, 88], color: 'red' }),
    'btn_enroll_no@': btn('报名未开始', { at: [250, -200], size: [300, 88], color: 'off' }),
    'btnExit@': closeBtn(),
    'node2@': prizePage,
  },
);
