import { btn, closeBtn } from '../../ui/kit/elements/buttons.ts';
import { dialog } from '../../ui/kit/elements/dialog.ts';
import './drawings.ts';
import { COLORS, modeCard } from './modeCard.ts';

/**
 * `x` repeats that of the card above, -140 or 140.
 */
const rankBtn = (name: string, x: number) => btn(name, { size: [150, 56], fontSize: 24, color: 'jade', at: [x, -206] });

/** The layout of a window with the two ranked modes and their descriptions. */
export const rankedModes = (title: string, timeText: string, scoreText: string) =>
  dialog(
    { size: [640, 560], title },
    {
      'btn_play_time@': modeCard(
        { name: '竞速', words: timeText, icon: 'puzzles://stopwatch', colors: COLORS.blue },
        { at: [-140, 32] },
      ),
      'btn_play_score@': modeCard(
        { name: '积分', words: scoreText, icon: 'art://item-exp-star', colors: COLORS.gold },
        { at: [140, 32] },
      ),
      'btn_rank_time@': rankBtn('竞速榜', -140),
      'btn_rank_score@': rankBtn('积分榜', 140),
      'btn_close@': closeBtn(),
    },
  );
