import { registerPictures } from '../../engine/assets/pictures.ts';
import type { Picture } from '../../engine/Picture.ts';
import { cssFont } from '../../engine/text/cssFont.ts';
import { type CardId, COVERED, faceOf, SMALL_JOKER, suitOf } from '../rules/cardIds.ts';

/** Cards are drawn in the size in which they are shown, because scaled-down cards would be unreadable. */
export const CARD_SIZES = { hand: [140, 196], narrow: [120, 168], played: [70, 98], tiny: [40, 56] } as const;
export type CardSize = keyof typeof CARD_SIZES;

const FULL_SIZE = [140, 196] as const;
const RED = '#D3252B';
const BLACK = '#2B2233';
const LETTERS: Record<number, string | undefined> = { 11: 'J', 12: 'Q', 13: 'K', 14: 'A', 15: '2' };
const FIGURES: Record<number, string | undefined> = {
  11: 'card-jack',
  12: 'card-queen',
  13: 'card-king',
  16: 'card-joker-small',
  17: 'card-joker-big',
};

export const cardAddress = (size: CardSize, id: CardId): string => `cards://${size}/${id}`;

registerPictures({
  'cards://*': (name) => {
    const [size, id] = name.split('/') as [CardSize, string];
    if (!CARD_SIZES[size]) return null;

    const card = Number(id) as CardId;
    const isSmall = size === 'played' || size === 'tiny';
    const drawing = card === COVERED ? backPicture : frontPicture(card, isSmall);

    const [width, height] = CARD_SIZES[size];
    return { width, height, source: scalePicture(drawing, width / FULL_SIZE[0]) };
  },
});

type Source = Exclude<Picture['source'], string | ((...args: any[]) => void)>;

const artPath = (name: string) => `/art/${name}.svg`;
const pictureOf = (files: string[], paint: Source['paint']): Source => ({ files: files.map(artPath), paint });

/** Scales the drawing of a card down to another size. The functions below draw every card in `FULL_SIZE`. */
const scalePicture = ({ files, paint }: Source, scale: number): Source => ({
  files,
  paint: (canvas, images) => {
    canvas.scale(scale, scale);
    paint(canvas, images);
  },
});

const backPicture = pictureOf(['card-back'], (canvas, [background]) =>
  canvas.drawImage(background!, 0, 0, ...FULL_SIZE),
);

/** Returns the drawing of a card's front. Small cards have larger symbols. */
function frontPicture(id: CardId, isSmall: boolean): Source {
  const value = faceOf(id);
  const suit = suitOf(id);
  const isJoker = value >= SMALL_JOKER;
  const isRedSuit = suit === 'heart' || suit === 'diamond';
  const isRed = isJoker ? value > SMALL_JOKER : isRedSuit;

  const suitFile = `card-${suit}`;
  const figureFile = FIGURES[value];
  const files = ['card-front', suitFile, figureFile ?? suitFile];

  return pictureOf(files, (canvas, [background, sign, large]) => {
    canvas.drawImage(background!, 0, 0, ...FULL_SIZE);
    canvas.fillStyle = isRed ? RED : BLACK;
    canvas.textAlign = 'center';
    canvas.textBaseline = 'alphabetic';

    const symbols = { value, isJoker, sign: sign!, large: large!, hasFigure: !!figureFile };
    if (isSmall) paintSmall(canvas, symbols);
    else paintLarge(canvas, symbols);
  });
}

interface Symbols {
  value: number;
  isJoker: boolean;
  /** The suit. */
  sign: CanvasImageSource;
  /** The large picture: a figure or, on other cards, the suit again. */
  large: CanvasImageSource;
  hasFigure: boolean;
}

/** Draws a card for the sizes in which the player's own hand is shown. */
function paintLarge(canvas: CanvasRenderingContext2D, { value, isJoker, sign, large, hasFigure }: Symbols): void {
  // The large picture is to the right of the strip that stays visible under the next card.
  if (hasFigure) canvas.drawImage(large, 70, 104, 64, 75);
  else canvas.drawImage(large, 69, 106, 64, 64);

  if (isJoker) {
    paintJoker(canvas, 22, 32, 23);
    return;
  }

  paintRank(canvas, value, 24, 42, 42);
  canvas.drawImage(sign, 10, 48, 28, 28);
}

/** Draws a card for the small sizes, with larger symbols, so that they stay readable. */
function paintSmall(canvas: CanvasRenderingContext2D, { value, isJoker, sign, large }: Symbols): void {
  if (isJoker) {
    canvas.drawImage(large, 60, 94, 74, 87);
    paintJoker(canvas, 24, 38, 30);
    return;
  }

  paintRank(canvas, value, 36, 62, 66);
  canvas.drawImage(sign, 12, 74, 46, 46);
  canvas.drawImage(sign, 75, 118, 59, 59);
}

function paintRank(canvas: CanvasRenderingContext2D, value: number, x: number, y: number, size: number): void {
  const rankText = LETTERS[value] ?? String(value);
  canvas.font = cssFont({ font: 'text', weight: 900, size });
  // A ten would be too wide, so the width is limited.
  canvas.fillText(rankText, x, y, size * 0.95);
}

function paintJoker(canvas: CanvasRenderingContext2D, x: number, y: number, step: number): void {
  canvas.font = cssFont({ font: 'text', weight: 900, size: step * 1.02 });
  [...'JOKER'].forEach((letter, index) => {
    canvas.fillText(letter, x, y + index * step);
  });
}
