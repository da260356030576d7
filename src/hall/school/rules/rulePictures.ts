import { sum } from '../../../core/tools/sum.ts';
import { type Drawing, registerPictures } from '../../../engine/assets/pictures.ts';
import { cssFont } from '../../../engine/text/cssFont.ts';

/** A page that explains a rule with tiles and a text. */
interface Page {
  /** A row of tiles; 0 is a gap, and a negative value is a faded tile. */
  tiles: readonly number[];
  /**
   * Each string is one line. Nothing wraps them, so a line has to fit the width of the picture.
   */
  words: readonly string[];
}

/**
 * The keys are the names that `drawingOf` looks up, so renaming one breaks the addresses that use
 * it.
 */
const PAGES: Record<string, Page | undefined> = {
  swap: {
    tiles: [21, 22, 23, 0, 32, 34, 36, 0, 11, 12, 13],
    words: ['发牌后每人选三张牌，与别的玩家交换', '换出自己最少的花色，手牌会更整齐'],
  },
  missing: {
    tiles: [-21, -25, 0, 10, 11, 12, 13, 0, 34, 35, 36],
    words: ['万、条、筒选一门不要，这一门的牌要先打完', '手里还有这门牌时不能胡牌'],
  },
  leave: {
    tiles: [10, 11, 12, 0, 34, 34, 34, 0, 16, 16, 0, 17],
    words: ['胡牌的玩家先离场，其余玩家继续打', '直到三家胡牌，或者牌摸完'],
  },
  stay: {
    tiles: [10, 11, 12, 0, 34, 34, 34, 0, 16, 16, 0, 17],
    words: ['胡牌后不离场，手牌不变，还能再胡', '直到牌摸完，一局可以胡很多次'],
  },
  raise: {
    tiles: [1, 0, 2, 3, 4],
    words: ['发牌前庄家可以坐庄，其余玩家可以拉庄', '庄家与他们之间的输赢，每坐每拉都翻一番'],
  },
  turned: {
    tiles: [12, 0, 12, 13, 0, 33, 34, 35],
    words: ['翻开的牌和它的下一张是混牌，可以代替任何牌', '只能自摸胡牌，打出过混牌就不能再胡'],
  },
  winds: {
    tiles: [1, 2, 3, 4, 0, 5, 6, 7],
    words: ['翻到风牌，东南西北都是混牌', '翻到箭牌，中发白都是混牌'],
  },
  levels: {
    tiles: [12, 13, 0, 21, 22, 23, 0, 34, 34, 0, -1],
    words: ['听牌时可以独暴，手里有混牌还可以上台', '以后只能打摸到的牌，胡牌时赢分翻番'],
  },
  letGo: {
    tiles: [21, 22, 23, 0, 34, 34, 34, 0, 16, 16, 0, -16],
    words: ['可以胡牌时，也可以选择过胡', '每过一次，以后胡牌时赢分翻一番'],
  },
  mustDeclare: {
    tiles: [21, 22, 23, 0, 34, 35, 0, 11, 11, 0, -1],
    words: ['打出一张牌后听牌，就可以报听', '只有报听才能胡牌，以后只能打摸到的牌'],
  },
  next: {
    tiles: [39, 0, 40],
    words: ['发牌后翻开一张牌', '它的下一张是混牌，可以代替任何牌'],
  },
  take: {
    tiles: [10, 11, 12, 0, 24, 24, 24, 0, 35, 35],
    words: ['按住一张牌，滑过相邻的牌再松手', '顺子、刻子和对子都可以消除，斜着也行'],
  },
  hand: {
    tiles: [10, 11, 12, 0, 21, 22, 23, 0, 5, 5, 5],
    words: ['消除的牌落入手牌区，四组牌加一副对子就能胡', '不想要的一组可以点叉放回牌库'],
  },
  buy: {
    tiles: [-5, -34, 0, 10, 11, 12, 21, 22, 23, 5, 5],
    words: ['每轮用水晶从商店买牌，把手牌凑成胡牌', '倍数最高的玩家赢得这一轮的金币'],
  },
  merge: {
    tiles: [11, 11, 11, 11, 0, 11, 0, 7],
    words: ['四张相同的牌可以合成一张，倍数翻倍', '合成后还会得到一张新牌'],
  },
  marked: {
    tiles: [7, 7, 0, 10, 11, 12, 0, 24, 24, 24],
    words: ['带“宝”字的牌要多花水晶', '胡牌时每有一张宝牌，多赢一倍'],
  },
  treasure: {
    tiles: [46, 50, 0, 5, 5, 5, 0, 21, 22, 23],
    words: ['花牌自动放在一边，再摸一张，每张一番', '每局翻开一张宝牌，手里每有一张加两番'],
  },
  declare: {
    tiles: [22, 23, 24, 25, 26, 27, 0, 5, 5, 5, 0, -6],
    words: ['打出一张牌就能听牌时，可以报听', '报听后能看到对家的手牌，自己只打刚摸到的牌'],
  },
  double: {
    tiles: [25, 26, 0, 24, 0, 27],
    words: ['报听后可以放过一次胡牌，选择加倍', '下一次胡牌的倍数翻倍，最多四倍'],
  },
  run: {
    tiles: [1, 1, 1, 0, 6, 6, 6, 0, 7, 7],
    words: ['三局之内赢得的金币都放进宝箱，输了不扣金币', '每局结束后可以领取，也可以继续挑战'],
  },
  elements: {
    tiles: [10, 11, 12, 0, 34, 34, 34, 0, 16, 16],
    words: ['开局两张元素卡，之后每摸四次牌再得一张', '点“召唤”可以再得一张，每局第一次免费'],
  },
  wind: {
    tiles: [25, 26, 0, -13, -35, 27, -18],
    words: ['风：从接下来的两张牌中摸到更有用的一张', '林：听牌后，从四张牌中寻找能胡的牌'],
  },
  fire: {
    tiles: [21, 22, 23, 0, 26, 26, 26, 0, 29, 29],
    words: ['火：胡牌时多赢百分之二十', '山：少输百分之二十，也能挡住火'],
  },
  ten: {
    tiles: [12, 16, 0, 22, 28, 0, 36, 36, 0, 5, 5],
    words: ['同花色的两张牌凑成十就能消除，风牌和箭牌配相同的', '两人各玩一副相同的牌，得分高的获胜'],
  },
  tenProps: {
    tiles: [60, 60, 0, 61, 61],
    words: ['连续消除形成连击，连击越多得分越高', '双倍牌让得分翻倍，延时牌让连击更久'],
  },
  tenBomb: {
    tiles: [62, 62, 0, -11, -25, -34],
    words: ['炸弹牌消除时会炸掉周围的牌', '携带道具进入，牌堆中就会多出对应的牌'],
  },
  wild: {
    tiles: [46, 0, 33, 34, 0, 50, 0, 7, 7],
    words: ['花牌可以代替任意一张牌', '每组牌里最多用一张花牌'],
  },
};

/**
 * The same size as `PICTURE_SIZE` in `RulePages`, so the picture fills its place there without
 * being scaled.
 */
const [WIDTH, HEIGHT] = [820, 360];
const TILE = { width: 62, height: 85, y: 50 };
const GAP_WIDTH = 26;
const FADED_OPACITY = 0.4;
/** Vertical position of the first line of text, and the distance between two lines. */
const TEXT_Y = 210;
/**
 * Two lines are at 210 and 262. A third would be at 314, but a fourth, at 366, would be below the
 * picture's edge.
 */
const LINE_HEIGHT = 52;

/**
 * Returns null for a name without a page.
 */
function drawingOf(name: string): Drawing | null {
  const page = PAGES[name];
  if (!page) return null;

  // Gaps get a file, too, although it isn't painted: tiles and files have to have the same positions.
  const files = page.tiles.map((value) => `/art/tiles/tile-${value === 0 ? 'body' : Math.abs(value)}.svg`);
  // `faces` has one image for each entry of `files`, which is why `paintPage` can use the index of
  // a tile for both.
  return { width: WIDTH, height: HEIGHT, source: { files, paint: (canvas, faces) => paintPage(canvas, page, faces) } };
}

function paintPage(
  canvas: CanvasRenderingContext2D,
  { tiles, words }: Page,
  faces: readonly CanvasImageSource[],
): void {
  // The row of `next`, [39, 0, 40], has the widths 62, 26 and 62, which add up to 150. It starts
  // at (820 - 150) / 2 = 335, and its second tile is at 335 + 62 + 26 = 423.
  const widths = tiles.map((value) => (value === 0 ? GAP_WIDTH : TILE.width));
  const rowWidth = sum(widths);

  // Paint the tiles from left to right. 0 is a gap, and a negative value a faded tile.
  let x = (WIDTH - rowWidth) / 2;
  for (const [index, value] of tiles.entries()) {
    const isFaded = value < 0;
    if (value !== 0) paintTile(canvas, faces[index]!, x, isFaded ? FADED_OPACITY : 1);
    // Gaps move the position, too, although nothing is painted for them.
    x += widths[index]!;
  }

  paintText(canvas, words);
}

function paintTile(canvas: CanvasRenderingContext2D, face: CanvasImageSource, x: number, faceOpacity: number): void {
  // The body of the tile
  canvas.fillStyle = '#FFFBF0';
  canvas.strokeStyle = '#D9BE92';
  canvas.beginPath();
  // The outline is inset by 1 on the left and right, because neighboring tiles follow each other
  // without a gap and their borders would otherwise coincide.
  canvas.roundRect(x + 1, TILE.y, TILE.width - 2, TILE.height, 8);
  canvas.fill();
  canvas.stroke();

  // Only the face fades; the body stays opaque. The opacity has to be reset afterwards, because
  // the canvas keeps it and would also fade the next tiles and the text.
  canvas.globalAlpha = faceOpacity;
  canvas.drawImage(face, x, TILE.y, TILE.width, TILE.height);
  canvas.globalAlpha = 1;
}

function paintText(canvas: CanvasRenderingContext2D, lines: readonly string[]): void {
  canvas.font = cssFont({ font: 'text', weight: 700, size: 30 });
  canvas.fillStyle = '#3C1712';
  // With this alignment, the x passed to `fillText` is the middle of the line, so lines of
  // different lengths are all centered.
  canvas.textAlign = 'center';
  for (const [index, line] of lines.entries()) canvas.fillText(line, WIDTH / 2, TEXT_Y + index * LINE_HEIGHT);
}

/** Rule pages that the configuration tables refer to. */
registerPictures({ 'rules://*': drawingOf });
