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
import { badgePlate } from '../../../../ui/kit/skins/parts.ts';
import { glow } from './Glow.ts';
import { type Level, RewardStatus, Track, type TrackRewards } from './levels.ts';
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

/** A level of a pass: its free rewards above, those of the paid track below. */
export function levelCell([width, height]: readonly [number, number]) {
  const { cardHeight, cardY } = cardLayoutIn(height);
  const size = [width - GAP, cardHeight] as const;
  const glowSize = [size[0] + 6, cardHeight + 6] as const;
  const prizes = () => autoLayout({ layout: { kind: 'column', spacingY: REWARD_GAP } }, {});

  return group(
    { size: [width, height] },
    {
      'freeNode@': rowCard(
        { at: [0, cardY], size },
        {
          'freeGlow@': glow(glowSize),
          'freePrizes@': prizes(),
          'freePoint@': dot({ hidden: true, edge: { right: 2, top: 2 } }),
        },
      ),
      'cardNode@': rowCard(
        { at: [0, -cardY], size, state: 'chosen' },
        {
          'cardGlow@': glow(glowSize),
          'cardPrizes@': prizes(),
          'cardPoint@': dot({ hidden: true, edge: { right: 2, top: 2 } }),
        },
      ),
      'badge@Sprite': image(badgePlate('gold', 32, true), { size: [76, 32] }),
      'lb_lv@Label': text('', { fontSize: 20, weight: 900 }),
      'levelLock@': image('art://game-lock', { at: [54, 0], size: [30, 30], hidden: true }),
    },
  );
}
const sampleCell = levelCell([0, 0]);

export interface LevelView {
  /** The level that the player has reached in the pass. */
  playerLevel: number;
  isPaid: boolean;
  /** Whether levels that the player hasn't reached have a lock next to their number. */
  hasLevelLocks?: boolean;
  /**
   * Messages for taps on rewards that can't be claimed yet: the player first has to buy the paid track, or to play
   * more.
   */
  hints: { buy: string; play: string };
  claim(level: Level, track: Track): void;
}

/**
 * Shows a level, or hides the cell if there is none. In a preview, rewards aren't marked as claimable or claimed, and
 * can't be claimed.
 */
export function showLevel(node: Node, level: Level | undefined, view: LevelView, isPreview = false): void {
  node.active = !!level;
  if (!level) return;

  const parts = fieldsOf(node, sampleCell);
  const isReached = level.level <= view.playerLevel;
  const isCurrent = level.level === view.playerLevel && !isPreview;

  // The badge with the number is red for the player's level, gold below it and bronze above it.
  let badgeColor: 'red' | 'gold' | 'bronze' = isReached ? 'gold' : 'bronze';
  if (isCurrent) badgeColor = 'red';
  parts.badge.picture = badgePlate(badgeColor, 32, true);
  parts.lb_lv.text = `${level.level}级`;
  parts.lb_lv.color = badgeColor === 'gold' ? '#5E2A06' : INK.cream;

  parts.levelLock.active = !!view.hasLevelLocks && !isReached;
  UIEventListener.Get(parts.levelLock).Click(() => hub.UiToast.showToast(view.hints.play));

  const freeSide = { card: parts.freeNode, glow: parts.freeGlow, redDot: parts.freePoint, prizes: parts.freePrizes };
  showSide(freeSide, level, Track.FREE, view, isPreview);

  const paidSide = { card: parts.cardNode, glow: parts.cardGlow, redDot: parts.cardPoint, prizes: parts.cardPrizes };
  showSide(paidSide, level, Track.PAID, view, isPreview);
}

interface SideNodes {
  card: Node;
  glow: Node;
  redDot: Node;
  prizes: Node;
}

/** Shows the rewards that a level gives on one of the two tracks. */
function showSide(nodes: SideNodes, level: Level, track: Track, view: LevelView, isPreview: boolean): void {
  const rewards = track === Track.PAID ? level.paid : level.free;
  const isClaimable = rewards.state === RewardStatus.OPEN && !isPreview;
  const isClaimed = rewards.state === RewardStatus.CLAIMED && !isPreview;
  const isLocked = track === Track.PAID && !view.isPaid;
  const isReached = level.level <= view.playerLevel;
  const hasRewards = rewards.props.length > 0;

  nodes.card.opacity = hasRewards ? 255 : 90;
  nodes.glow.active = isClaimable;
  nodes.redDot.active = isClaimable;

  // A tap on a reward claims it. If that isn't possible, `showPrizes` makes the tap show a description of the reward.
  const claim = () => view.claim(level, track);
  const prizeView = { isClaimed, isLocked, tap: isClaimable ? claim : undefined };
  showPrizes(nodes.prizes, rewards.props, prizeView, rewardSizeIn(nodes.card, rewards));

  // A tap next to the rewards claims them, too, or says what the player has to do first.
  UIEventListener.Get(nodes.card).Click(() => {
    if (!hasRewards) return;
    if (isClaimable) claim();
    else if (isLocked) hub.UiToast.showToast(view.hints.buy);
    else if (!isReached) hub.UiToast.showToast(view.hints.play);
  });
}

/** Returns the largest size at which all rewards fit one below another. */
function rewardSizeIn(card: Node, { props }: TrackRewards): number {
  const { width, height } = transformOf(card);
  const heightPerReward = (height - 14) / props.length - REWARD_GAP;
  return Math.min(100, width - 24, heightPerReward);
}
