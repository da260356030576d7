/*
 * Draws the card of one seat, which shows either a player or a placeholder with a text. The layout
 * element is an empty group of the card's size, and the component builds the content under its own
 * node when `show` first needs it. Further calls of `show` fill the same nodes again.
 */
import { Component } from '../../../engine/Component.ts';
import { registerClass } from '../../../engine/registry.ts';
import { showPlayer } from '../../../services/player/showPlayer.ts';
import { group, image, text, withComponent } from '../../../ui/kit/elements/basic.ts';
import { headFrame } from '../../../ui/kit/elements/headFrame.ts';
import { badge } from '../../../ui/kit/elements/marks.ts';
import { nick } from '../../../ui/kit/elements/nick.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { buildNode, type Element, type FieldsOf, fieldsOf, type NodeProps } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { danBadge } from '../pages/dan/DanBadge.ts';

declare module '../../../ui/kit/layout.ts' {
  interface Kinds {
    SeatCard: SeatCard;
  }
}

const CARD_SIZE = [230, 250] as const;
const lineStyle = { at: [0, -68], fontSize: 24, weight: 700 } as const;

/**
 * `empty` and `player` lie on top of each other, so `show` keeps exactly one of them active.
 */
const cardLayout = darkPanel(
  { size: CARD_SIZE },
  {
    'empty@': group(
      {},
      {
        sign: image('art://glyph-user', { at: [0, 28], size: [96, 96], color: INK.cream, opacity: 90 }),
        'words@Label': text('', { ...lineStyle, size: [206, 32], fit: 'shrink', color: '#C9B7D8' }),
      },
    ),
    'player@': group(
      {},
      {
        'head@Sprite': image('art://face-01', { at: [0, 20], size: [84, 84] }),
        'frame@Skeleton': headFrame({ at: [0, 20], size: [84, 84] }),
        'name@Label': nick(206, { ...lineStyle, color: INK.cream }),
        'dan@c10ttlDanBadge': danBadge({ at: [0, 100] }),
      },
    ),
    'ready@': badge('已准备', 'jade', { at: [0, -102], hidden: true }),
  },
);

/** Shows a player who waits for a game, or an empty seat. */
@registerClass('SeatCard')
export class SeatCard extends Component {
  private builtParts: FieldsOf<typeof cardLayout> | null = null;

  /**
   * Builds the card on first use only, so repeated calls of `show` don't stack up copies.
   */
  private get parts(): FieldsOf<typeof cardLayout> {
    this.builtParts ??= fieldsOf(buildNode(cardLayout, 'card', this.node), cardLayout);
    return this.builtParts;
  }

  /**
   * A `uid` of 0 stands for an empty seat, for which `isReady` has no effect.
   */
  show(uid: number, isReady = false, emptyText = '等待加入'): void {
    const { empty, player, head, frame, name, dan, words, ready } = this.parts;
    empty.active = !uid;
    player.active = !!uid;
    ready.active = !!uid && isReady;
    words.text = emptyText;
    // The previous player's name and head may remain in their nodes here, hidden with the inactive
    // group.
    if (!uid) return;

    void showPlayer(uid, { head, frame, name });
    void dan.setInfo(uid);
  }
}

/**
 * `place` comes last, so a `size` in it would replace the card's own.
 */
export const seatCard = (place: NodeProps): Element<'SeatCard' | 'UITransform'> =>
  withComponent(group({ size: CARD_SIZE, ...place }, {}), 'SeatCard', SeatCard);
