import { globalData } from '../../core/state/GlobalData.ts';
import { tableData } from '../../core/state/openTable.ts';
import type { Node } from '../../engine/Node.ts';
import { registerSounds } from '../../engine/sound/sounds.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import { hasDeclared } from '../../table/board/Board.ts';
import { closesAfterHand } from '../../table/families/closesAfterHand.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { colorBackdrop, group, image, screen, text } from '../../ui/kit/elements/basic.ts';
import { numberedKids } from '../../ui/kit/elements/rows.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { GOLD } from '../../ui/kit/palette.ts';
import { solidColor } from '../../ui/kit/skins/parts.ts';
import { placeOfSign, signs } from './faces.ts';
import { expandMaps, starsOfMap } from './starMaps.ts';
import { zodiacData } from './zodiacData.ts';

const STAR_SOUND = 'zodiac://star';
registerSounds({ [STAR_SOUND]: 'ui-star' });

export const CHART_PICTURE = 'art://star-chart';

/**
 * Positions of the twelve stars in the picture of the chart, clockwise from the top, in pixels from its upper left
 * corner.
 */
// biome-ignore format: a table
const RING_PIXELS: readonly (readonly [x: number, y: number])[] = [
  [450, 80], [602, 99], [740, 164], [815, 292], [740, 420], [602, 485],
  [450, 504], [298, 485], [160, 420], [85, 292], [160, 164], [298, 99],
];
const [CHART_WIDTH, CHART_HEIGHT] = [900, 600];
const RING_POSITIONS = RING_PIXELS.map(([x, y]): Point => [x - CHART_WIDTH / 2, CHART_HEIGHT / 2 - y]);
const FACE_SIZE = [58, 79] as const;
const UNLIT_OPACITY = 76;
/** How long the running light stays at each star, in seconds. For the last few stars, it slows down. */
const [STEP_TIME, SLOW_STEP_TIME] = [0.06, 0.18];
const SLOW_STEPS = 4;
/** How long the result is shown, in seconds. */
const RESULT_TIME = 1.6;

export const chartLayout = screen({
  'back@': colorBackdrop('#12071F', 0.6),
  chart: group(
    { size: [CHART_WIDTH, CHART_HEIGHT] },
    {
      frame: image(solidColor('#E8B84B'), { size: [CHART_WIDTH + 8, CHART_HEIGHT + 8] }),
      ground: image(solidColor('#1A1445'), { size: [CHART_WIDTH, CHART_HEIGHT] }),
      picture: image(CHART_PICTURE, { size: [CHART_WIDTH, CHART_HEIGHT] }),
    },
  ),
  'maps@': screen({}),
  'stars@': screen({}),
  'sums@': numberedKids(3, (index) =>
    text('', { at: [132 * (index - 1), 8], fontSize: 28, weight: 700, color: GOLD[1] }),
  ),
});

/** Shows which stars a player has lit, and the star maps (groups of connected stars) that they have completed. */
export class StarChart extends closesAfterHand(formOf(chartLayout)) {
  private isLighting = false;
  private site: Seat = -1;
  private onClosed = () => {};

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.back).Click(() => {
      if (!this.isLighting) this.hide();
    });
  }

  /** Updates the chart if it currently shows the player who has lit another star. */
  refresh(site: Seat): void {
    if (this.node.active && !this.isLighting && site === this.site) this.reload(site);
  }

  override reload(site: Seat): void {
    this.site = site;

    const { board, stars } = tableData(zodiacData);
    const isVisible = site === globalData.mySite || hasDeclared(board.seats[site]!);
    if (!isVisible) {
      hub.UiToast.showToast('玩家明牌以后可以查看');
      this.hide();
      return;
    }

    const litStars = stars[site]?.stars ?? [];
    const maps = expandMaps(stars[site]?.maps ?? []);
    this.showStars(litStars);
    this.showMaps(maps);
    this.showTotals();
    this.sums.active = true;
  }

  /** Shows the number of stars and of star maps, and by how much they multiply the player's wins. */
  showTotals(): void {
    const { stars, starWorth } = tableData(zodiacData);
    const { stars: litStars = [], maps = [] } = stars[this.site] ?? {};
    const multiplier = Math.max(1, starWorth[this.site] ?? 0);
    const sums = [`${litStars.length}颗星`, `${expandMaps(maps).length}星图`, `×${multiplier}`];
    for (const [index, words] of sums.entries()) this.sums.children[index]!.component(Label)!.text = words;
  }

  private showStars(litStars: readonly number[]): void {
    this.stars.removeChildren();
    for (const { value, face } of signs()) {
      const starImage = image(`art://tiles/tile-${face}`, { at: ringPosition(value), size: FACE_SIZE });
      const star = buildNode(starImage, `${value}`, this.stars);
      star.opacity = litStars.includes(value) ? 255 : UNLIT_OPACITY;
    }
  }

  /**
   * Connects the stars of each star map with lines. The nodes of these lines are named after the map's number, so that
   * they can be found later.
   */
  private showMaps(maps: readonly number[]): void {
    this.maps.removeChildren();

    for (const map of maps) {
      const [firstPoint, ...nextPoints] = starsOfMap(map).map(ringPosition);
      let lineStart = firstPoint!;
      for (const point of nextPoints) {
        buildNode(lineBetween(lineStart, point), `${map}`, this.maps);
        lineStart = point;
      }
    }
  }

  /**
   * Runs a light around all stars and stops it at the new one. That star stays lit, and the lines of star maps that it
   * completes appear.
   */
  async runTo(value: number): Promise<void> {
    const isCurrent = this.trackOpening('light');
    this.isLighting = true;

    // Until the light arrives, the chart looks as if the star weren't lit yet. The totals already include the star, so
    // they are hidden.
    const starNodes = this.stars.children;
    const newStar = starNodes[placeOfSign(value)]!;
    const linesOfNewStar = this.maps.children.filter(({ name }) => starsOfMap(Number(name)).includes(value));
    newStar.opacity = UNLIT_OPACITY;
    for (const line of linesOfNewStar) line.active = false;
    this.sums.active = false;

    // The light runs one full round, and then on to the new star.
    const lastStep = starNodes.length + placeOfSign(value);
    for (let step = 0; step <= lastStep; step++) {
      flashStar(starNodes[step % starNodes.length]!);
      const isSlow = lastStep - step < SLOW_STEPS;
      await this.wait(isSlow ? SLOW_STEP_TIME : STEP_TIME);
      if (!isCurrent()) return;
    }

    newStar.opacity = 255;
    for (const line of linesOfNewStar) line.active = true;
    this.sums.active = true;
    hub.AudioHelper.Self?.playClip(STAR_SOUND);

    // From now on, the player can close the chart, and the table doesn't wait any longer if they do.
    this.isLighting = false;
    const closed = new Promise<void>((resolve) => {
      this.onClosed = resolve;
    });
    await Promise.race([this.wait(RESULT_TIME), closed]);
    if (isCurrent()) this.hide();
  }

  override onPlayHideEnd(): void {
    this.trackOpening('light');
    this.isLighting = false;
    this.onClosed();
  }
}

function flashStar(star: Node): void {
  stopTweens(star);
  star.setScale(1.35);
  tween(star).to(0.3, { scale: 1 }).start();
}

type Point = readonly [x: number, y: number];

const ringPosition = (value: number): Point => RING_POSITIONS[placeOfSign(value)]!;

function lineBetween([x, y]: Point, [toX, toY]: Point) {
  const length = Math.hypot(toX - x, toY - y);
  const angle = (Math.atan2(toY - y, toX - x) * 180) / Math.PI;
  return image(solidColor('#FFE27A', 0.8), { at: [(x + toX) / 2, (y + toY) / 2], size: [length, 5], angle });
}
