import { ClaimState } from '../../../../core/wire/ClaimState.ts';
import type { Node } from '../../../../engine/Node.ts';
import { transformOf } from '../../../../engine/widgets/UITransform.ts';
import { hub } from '../../../../hub.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { group, image, text } from '../../../../ui/kit/elements/basic.ts';
import { dot } from '../../../../ui/kit/elements/marks.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { rowCard } from '../../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import type { RowState } from '../../../../ui/kit/skins/panels.ts';
import { badgePlate } from '../../../../ui/kit/skins/parts.ts';
import { glow } from './Glow.ts';
import { type Level, Track } from './levels.ts';
import { showPrizes } from './prizes.ts';

/** Height of the band between the two tracks, where the level's number is shown. */
const BAND_HEIGHT = 44;
const GAP = 8;
const REWARD_GAP = 6;

/**
 * For a cell with this height, returns the height of its two cards (free rewards above, paid ones below), and how far
 * the center of each card is from the center of the cell.
 */
export function cardLayoutIn(height: number): { cardHeight: number; cardY: number } {
  const cardHeight = (height - BAND_HEIGHT) / 2;
  return { cardHeight, cardY: (height - cardHeight) / 2 };
}

type Size = readonly [width: number, height: number];

/** The rewards of a level on one of the two tracks. */
const rewardsCard = (size: Size, y: number, state: RowState) =>
  rowCard(
    { at: [0, y], size, state },
    {
      'glow@': glow([size[0] + 6, size[1] + 6]),
      'prizes@': autoLayout({ layout: { kind: 'column', spacingY: REWARD_GAP } }, {}),
      'redDot@': dot({ hidden: true, edge: { right: 2, top: 2 } }),
    },
  );

/** A level of a pass: its free rewards above, those of the paid track below. */
export function levelCell([width, height]: Size) {
  const { cardHeight, cardY } = cardLayoutIn(height);
  const cardSize = [width - GAP, cardHeight] as const;

  return group(
    { size: [width, height] },
    {
      'freeNode@': rewardsCard(cardSize, cardY, 'plain'),
      'cardNode@': rewardsCard(cardSize, -cardY, 'chosen'),
      'badge@Sprite': image(badgePlate('gold', 32, true), { size: [76, 32] }),
      'lb_lv@Label': text('', { fontSize: 20, weight: 900 }),
      'levelLock@': image('art://game-lock', { at: [54, 0], size: [30, 30], hidden: true }),
    },
  );
}

export interface LevelView {
  /** The level that the player has reached in the pass. */
  playerLevel: number;
  isPaid: boolean;
  /** In a preview, rewards aren't marked as claimable or claimed, and can't be claimed. */
  isPreview?: boolean;
  /** Whether levels that the player hasn't reached have a lock next to their number. */
  hasLevelLocks?: boolean;
  /**
   * Messages for taps on rewards that can't be claimed yet: the player first has to buy the paid track, or to play
   * more.
   */
  hints: { buy: string; play: string };
  claim(level: Level, track: Track): void;
}

/** Shows a level, or hides the cell if there is none. */
export function showLevel(node: Node, level: Level | undefined, view: LevelView): void {
  node.active = !!level;
  if (!level) return;

  const { freeNode, cardNode, badge, lb_lv, levelLock } = fieldsOf(node, levelCell);
  const badgeColor = badgeColorOf(level, view);
  badge.picture = badgePlate(badgeColor, 32, true);
  lb_lv.text = `${level.level}级`;
  lb_lv.color = badgeColor === 'gold' ? '#5E2A06' : INK.cream;

  levelLock.active = !!view.hasLevelLocks && level.level > view.playerLevel;
  UIEventListener.Get(levelLock).Click(() => hub.UiToast.showToast(view.hints.play));

  showTrack(freeNode, level, Track.FREE, view);
  showTrack(cardNode, level, Track.PAID, view);
}

/** The badge with the level's number is red for the player's level, gold below it and bronze above it. */
function badgeColorOf({ level }: Level, { playerLevel, isPreview }: LevelView): 'red' | 'gold' | 'bronze' {
  if (level > playerLevel) return 'bronze';
  return level === playerLevel && !isPreview ? 'red' : 'gold';
}

/** Shows the rewards that a level gives on one of the two tracks. */
function showTrack(card: Node, level: Level, track: Track, view: LevelView): void {
  const { glow, redDot, prizes } = fieldsOf(card, rewardsCard);
  const { props, state } = track === Track.PAID ? level.paid : level.free;
  const isClaimable = state === ClaimState.CLAIMABLE && !view.isPreview;
  const isClaimed = state === ClaimState.CLAIMED && !view.isPreview;
  const isLocked = track === Track.PAID && !view.isPaid;
  const isReached = level.level <= view.playerLevel;
  const hasRewards = props.length > 0;

  card.opacity = hasRewards ? 255 : 90;
  glow.active = isClaimable;
  redDot.active = isClaimable;

  // A tap on a reward claims it. If that isn't possible, `showPrizes` makes the tap show a description of the reward.
  const claim = () => view.claim(level, track);
  const tap = isClaimable ? claim : undefined;
  showPrizes(prizes, props, { isClaimed, isLocked, tap }, rewardSizeIn(card, props.length));

  // A tap next to the rewards claims them, too, or says what the player has to do first.
  UIEventListener.Get(card).Click(() => {
    if (!hasRewards) return;
    if (isClaimable) claim();
    else if (isLocked) hub.UiToast.showToast(view.hints.buy);
    else if (!isReached) hub.UiToast.showToast(view.hints.play);
  });
}

/** Returns the largest size at which all rewards fit one below another. */
function rewardSizeIn(card: Node, rewardCount: number): number {
  const { width, height } = transformOf(card);
  const heightPerReward = (height - 14) / rewardCount - REWARD_GAP;
  return Math.min(100, width - 24, heightPerReward);
}
