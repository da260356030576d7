import { Component } from '../../../../engine/Component.ts';
import type { Node } from '../../../../engine/Node.ts';
import { registerClass } from '../../../../engine/registry.ts';
import type { ScrollView } from '../../../../engine/widgets/ScrollView.ts';
import { transformOf, type UITransform } from '../../../../engine/widgets/UITransform.ts';
import { hub } from '../../../../hub.ts';
import { element, group, image, text } from '../../../../ui/kit/elements/basic.ts';
import { list } from '../../../../ui/kit/elements/lists.ts';
import { flag } from '../../../../ui/kit/elements/marks.ts';
import { rowCard } from '../../../../ui/kit/elements/surfaces.ts';
import { buildNode, type Element, type FieldsOf, fieldsOf, type NodeProps } from '../../../../ui/kit/layout.ts';
import { barFilling, barGroove } from '../../../../ui/kit/skins/parts.ts';
import { cardLayoutIn, type LevelView, levelCell, showLevel } from './levelCell.ts';
import { focusIndex, type Level, nextBigReward } from './levels.ts';

declare module '../../../../ui/kit/layout.ts' {
  interface Kinds {
    PassTrack: PassTrack;
  }
}

const CELL_WIDTH = 138;
const LABEL_WIDTH = 112;
const GAP = 10;
const BAR_HEIGHT = 14;
/** How much larger the list is than its levels on each side, so that it doesn't cut off the light around their rewards. */
const LIGHT_MARGIN = { x: 4, y: 14 };
/** The distance of the progress bar from the left edge of the first level. */
const BAR_START = 10;

const listWidthOf = (width: number) => width - LABEL_WIDTH - CELL_WIDTH - 2 * GAP;

/** Chooses a width at which a whole number of levels fits, so that none is cut off when the list is at rest. */
function cellWidthOf(trackWidth: number): number {
  const listWidth = listWidthOf(trackWidth);
  const visibleLevels = Math.round(listWidth / CELL_WIDTH);
  return listWidth / visibleLevels;
}

/** From left to right: the names of the two tracks, the list of levels, and the next big reward. */
const buildLayout = (width: number, height: number, paid: string) => {
  const { cardHeight, cardY } = cardLayoutIn(height);
  const left = -width / 2;
  const right = width / 2;
  const labelX = left + LABEL_WIDTH / 2;
  const listWidth = listWidthOf(width);
  const listX = left + LABEL_WIDTH + GAP + listWidth / 2;
  const bigRewardX = right - CELL_WIDTH / 2;

  const label = { size: [LABEL_WIDTH, cardHeight] } as const;
  const words = { font: 'title', fontSize: 26, color: '#7C0F18' } as const;

  return group(
    {},
    {
      free: rowCard(
        { ...label, at: [labelX, cardY] },
        {
          medal: image('art://item-medal-silver', { at: [0, 22], size: [72, 72] }),
          words: text('免费', { ...words, at: [0, -38] }),
        },
      ),
      paid: rowCard(
        { ...label, at: [labelX, -cardY], state: 'chosen' },
        {
          medal: image('art://item-medal-gold', { at: [0, 30], size: [72, 72] }),
          words: text(paid, { ...words, at: [0, -26] }),
          'owned@Label': text('', { at: [0, -56], fontSize: 20, weight: 700 }),
        },
      ),
      'levels@ListView': list({
        at: [listX, 0],
        size: [listWidth + 2 * LIGHT_MARGIN.x, height + 2 * LIGHT_MARGIN.y],
        item: levelCell([cellWidthOf(width), height]),
        horizontal: true,
        gap: 0,
        margin: [LIGHT_MARGIN.x, 0, LIGHT_MARGIN.x, 0],
      }),
      beside: group({ at: [bigRewardX, 0] }, { 'nextReward@': levelCell([CELL_WIDTH, height]) }),
      'flag@': flag('大奖', 'red', { at: [right - CELL_WIDTH + 12, height / 2 - 12] }),
    },
  );
};

/** The progress bar behind the levels, and its filled part. */
interface ProgressLine {
  whole: UITransform;
  filled: UITransform;
}

interface TrackView extends LevelView {
  levels: readonly Level[];
  /** The player's progress from their level to the next one, from 0 to 1. Without it, no progress bar is shown. */
  progressToNextLevel?: number;
}

/** What a track shows, and the nodes that show it. These are created for a certain width. */
interface Shown {
  view: TrackView;
  parts: FieldsOf<typeof buildLayout> & { inside: Node; scroll: ScrollView; width: number; bar?: ProgressLine };
}

/**
 * A row with the levels of a pass. To its right is the next big reward beyond the visible levels, or the last one if
 * none follows.
 */
@registerClass('PassTrack')
export class PassTrack extends Component {
  /**
   * Whether the last level is left out of the row. It then appears on the right, where the next big reward is shown and
   * can be claimed, once the player has scrolled far enough.
   */
  endsBeside = false;
  /** The name of the paid track, which is shown next to its rewards. */
  paid = '';
  private shown: Shown | null = null;
  private bigRewardIndex = -1;

  /** Creates the nodes again when the available width has changed. */
  override update(): void {
    const { shown } = this;
    if (!shown || shown.parts.width === transformOf(this.node).width) return;

    shown.parts.inside.destroy();
    shown.parts = this.createParts();
    this.show(shown.view);
    this.goToFocus();
  }

  /** Shows the levels without changing the scroll position. */
  show(view: TrackView): void {
    const parts = this.shown?.parts ?? this.createParts();
    this.shown = { view, parts };
    parts.owned.text = view.isPaid ? '已解锁' : '未解锁';

    // With `endsBeside`, the last level appears to the right of the row instead of in it.
    const levelsInRow = this.endsBeside ? view.levels.slice(0, -1) : [...view.levels];
    parts.levels.show('levels', levelsInRow, (node, level) => showLevel(node, level, view));
    if (view.progressToNextLevel !== undefined) {
      showBar(parts, levelsInRow.length, view.playerLevel, view.progressToNextLevel);
    }

    this.showBigReward(this.shown, this.findBigReward(this.shown));
  }

  /** Scrolls to the first reward that can be claimed, or else to the level that the player has reached. */
  goToFocus(seconds = 0): void {
    if (!this.shown) return;
    const { view, parts } = this.shown;
    const focusedLevel = focusIndex(view.levels, view.playerLevel);
    parts.scroll.scrollTo({ x: cellWidthOf(parts.width) * focusedLevel }, seconds);
    this.updateBigReward();
  }

  /**
   * Creates the nodes of the track. They aren't part of the window's layout, because they would then become fields of
   * the window.
   */
  private createParts(): Shown['parts'] {
    const { width, height } = transformOf(this.node);
    const inside = buildNode(buildLayout(width, height, this.paid), 'inside', this.node);
    const fields = fieldsOf(inside, buildLayout);
    const scroll = fields.levels.scrollView!;
    scroll.scrolled.on(() => this.onScrolled(scroll));
    return { ...fields, inside, scroll, width };
  }

  private onScrolled({ offset, maxOffset }: ScrollView): void {
    if (offset.x < 0 || offset.x > maxOffset.x) return;
    // An item's tip would otherwise stay where the item was.
    if (hub.uiManager.getUIVisible('UiCommonToast')) hub.uiManager.HideFrm('UiCommonToast');
    this.updateBigReward();
  }

  /** Shows the next big reward to the right of the levels after they were scrolled. */
  private updateBigReward(): void {
    if (!this.shown) return;
    const index = this.findBigReward(this.shown);
    if (index !== this.bigRewardIndex) this.showBigReward(this.shown, index);
  }

  /** Returns the index of the level whose big reward is shown to the right of the levels, or -1 if there is none. */
  private findBigReward({ view, parts }: Shown): number {
    // The distance from the first level's left edge to the right edge of the visible part.
    const visibleEnd = parts.scroll.offset.x + parts.levels.viewLength;
    const firstHiddenIndex = Math.round(visibleEnd / cellWidthOf(parts.width));

    // With `endsBeside`, the reward can be claimed here, so levels that the player has reached aren't skipped.
    const skippedUpTo = this.endsBeside ? 0 : view.playerLevel;
    return nextBigReward(view.levels, firstHiddenIndex, skippedUpTo);
  }

  private showBigReward({ view, parts }: Shown, index: number): void {
    const isPreview = !this.endsBeside;
    this.bigRewardIndex = index;
    showLevel(parts.nextReward, view.levels[index], { ...view, isPreview });
    parts.flag.active = index >= 0;
  }
}

/** Shows how far the player has come, as a progress bar behind the levels. */
function showBar(parts: Shown['parts'], levelCount: number, playerLevel: number, progressToNextLevel: number): void {
  const { scroll, width } = parts;
  parts.bar ??= addBar(scroll.content!);

  // The bar ends in the middle of the last level, even if the player has collected more experience there.
  const cellWidth = cellWidthOf(width);
  const middleOfLastLevel = cellWidth * (levelCount - 0.5);
  const fullLength = Math.max(0, middleOfLastLevel - BAR_START);
  parts.bar.whole.width = fullLength;
  parts.bar.filled.width = Math.min(fullLength, barLength(playerLevel, progressToNextLevel, cellWidth));
}

function addBar(content: Node): ProgressLine {
  const place = { at: [LIGHT_MARGIN.x + BAR_START, 0], anchor: [0, 0.5] } as const;
  const bar = buildNode(image(barGroove(BAR_HEIGHT, true), { ...place, size: [10, BAR_HEIGHT] }), 'way');
  const filling = buildNode(image(barFilling(BAR_HEIGHT), { anchor: [0, 0.5], size: [0, BAR_HEIGHT] }), 'gone', bar);
  content.add(bar, 0);
  return { whole: transformOf(bar), filled: transformOf(filling) };
}

/**
 * Returns how long the filled part of the progress bar is. From level 2 on, it ends between the middle of the player's
 * level and that of the next one. On level 1, it reaches at most the middle of that level.
 */
function barLength(playerLevel: number, progressToNextLevel: number, cellWidth: number): number {
  const lengthToFirstLevel = cellWidth / 2 - BAR_START;
  if (playerLevel <= 1) return progressToNextLevel * lengthToFirstLevel;
  return lengthToFirstLevel + (playerLevel - 1 + progressToNextLevel) * cellWidth;
}

interface TrackOptions extends NodeProps {
  size: readonly [width: number, height: number];
  paid: string;
  endsBeside?: boolean;
}

export function passTrack({ paid, endsBeside = false, ...place }: TrackOptions): Element<'PassTrack' | 'UITransform'> {
  return element<'PassTrack'>(place, (node) => void node.addComponent(PassTrack, { endsBeside, paid }));
}
