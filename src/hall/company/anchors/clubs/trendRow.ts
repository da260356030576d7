/*
 * Lays out one row in a fan club's list of shared hands and fills it with data. `showTrend` passes
 * the streamer's raw text through `parseSharedWin`, spreads the result over the row's texts and
 * tiles, and connects the buttons for liking and replaying. It keeps no state of its own: whatever
 * a row shows comes from the `trend` it is given.
 */
import { D } from '../../../../core/config/D.ts';
import { formatDate } from '../../../../core/tools/times.ts';
import type { Trend } from '../../../../core/wire/hall/clubs.ts';
import type { Node } from '../../../../engine/Node.ts';
import { hub } from '../../../../hub.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { heading, image, text } from '../../../../ui/kit/elements/basic.ts';
import { btn, plateTextStyle } from '../../../../ui/kit/elements/buttons.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { rowCard } from '../../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { showTiles } from '../../../school/rules/tileRow.ts';
import { parseSharedWin } from './sharedWin.ts';

/**
 * Slightly narrower than the list of 720 units that holds the rows.
 */
const WIDTH = 712;
const TILE_WIDTH = 36;
/**
 * Positions count from the center of the row, so this is 24 - 356 = -332, and `-leftEdge` is the
 * matching margin on the right.
 */
const leftEdge = 24 - WIDTH / 2;

/**
 * Both margins derive from `leftEdge`. The tiles get the 664 units between them. Each button is
 * moved inwards by half its width, 95 or 84, so that its outer edge lies exactly on the margin.
 */
export const trendRow = rowCard(
  { size: [WIDTH, 200] },
  {
    'title@Label': text('', {
      at: [leftEdge, 74],
      anchor: [0, 0.5],
      size: [440, 32],
      fit: 'cut',
      align: 'left',
      weight: 700,
      color: '#4C5EA7',
    }),
    'time@Label': text('', { at: [-leftEdge, 74], anchor: [1, 0.5], fontSize: 20, color: INK.faded }),
    won: autoLayout(
      { at: [leftEdge, 36], anchor: [0, 0.5], layout: { spacingX: 10 } },
      {
        'huname@Label': heading('', { fontSize: 28 }),
        'huItems@Label': text('', { widest: 500, fontSize: 22, color: INK.second }),
      },
    ),
    'tiles@': autoLayout({ at: [leftEdge, -8], anchor: [0, 0.5], layout: { room: -2 * leftEdge } }, {}),
    'btn_likes@': btn(
      '',
      { at: [leftEdge + 95, -65], size: [190, 46], color: 'paper' },
      {
        likes: autoLayout(
          { at: [0, 2], layout: { spacingX: 8 } },
          {
            'heart@Sprite': image('art://glyph-heart', { size: [25, 25] }),
            'likesNum@Label': text('', { ...plateTextStyle('paper', 20), font: 'text', weight: 700 }),
          },
        ),
      },
    ),
    'btn_play@': btn('观看回放', {
      at: [-leftEdge - 84, -65],
      size: [168, 46],
      color: 'jade',
      icon: 'art://glyph-play',
    }),
  },
);

/**
 * Shows a winning hand that a streamer has shared. `onLike` must also update `trend` itself, because the list draws its
 * rows from it again. `reopenList` is called in the hall after a replay of the hand.
 */
export function showTrend(node: Node, trend: Trend, onLike: () => void, reopenList: () => void): void {
  const parts = fieldsOf(node, trendRow);
  // Unreadable data gives an empty hand instead of an error, so the row still appears, without
  // tiles and without a replay.
  const win = parseSharedWin(trend.data);

  parts.title.text = D.message[trend.title_id]?.text ?? '';
  parts.time.text = formatDate('yyyy-MM-dd hh:mm:ss', 1000 * trend.create_time);

  // The win may be named after one of its patterns. Don't repeat that one.
  const otherPatterns = win.patterns.filter((pattern) => pattern !== win.huname);
  // A hand named 清一色 with the patterns 清一色 and 自摸 shows the name in large letters and only 自摸
  // beside it.
  parts.huname.text = win.huname;
  parts.huItems.text = otherPatterns.join(' · ');
  showTiles(parts.tiles, TILE_WIDTH, win.tiles, win.gameid);

  const isLiked = trend.is_help === 1;
  parts.likesNum.text = `${isLiked ? '已赞' : '点赞'} ${trend.help_num}`;
  parts.heart.color = isLiked ? '#F4503F' : '#6E3A20';
  UIEventListener.Get(parts.btn_likes).Click(onLike);

  const { replay } = win;
  parts.btn_play.active = !!replay;
  // `replay` can't be null here, because the button is hidden in that case.
  UIEventListener.Get(parts.btn_play).Click(() => hub.deskManager.toGlodGameReplay(replay!, reopenList));
}
