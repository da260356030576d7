/*
 * Draws a small badge with the icon and name of a player's dan. `setInfo` chooses the player and
 * fetches the dan, `show` draws it, and an event then passes the result on to the other badges.
 * Each badge listens from `start` until it is destroyed and reacts only to events for its own uid.
 */
import { combineStops } from '../../../../core/events/combineStops.ts';
import { eventMananger } from '../../../../core/events/EventMananger.ts';
import { EventName } from '../../../../core/events/EventName.ts';
import { Component } from '../../../../engine/Component.ts';
import type { Stop } from '../../../../engine/clock.ts';
import { registerClass } from '../../../../engine/registry.ts';
import { trackLatest } from '../../../../engine/trackLatest.ts';
import { showDanIcon } from '../../../../hall/rooms/dan/danBadge.ts';
import { hub } from '../../../../hub.ts';
import { element, group, image, text } from '../../../../ui/kit/elements/basic.ts';
import { buildNode, type Element, type FieldsOf, fieldsOf, type NodeProps } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { danOf } from '../../../shared/dans.ts';

declare module '../../../../ui/kit/layout.ts' {
  interface Kinds {
    c10ttlDanBadge: c10ttlDanBadge;
  }
}

declare module '../../../../core/events/Events.ts' {
  interface Events {
    on_c10_dan_sync: [uid: number, danId: number, score: number];
  }
}

const BADGE_SIZE = [110, 26] as const;

const parts = group(
  { size: BADGE_SIZE },
  {
    'spr_dan@Sprite': image(null, { at: [-36, 0], size: [32, 32] }),
    'label_dan@Label': text('', { at: [-16, 0], anchor: [0, 0.5], fontSize: 20, weight: 700 }),
  },
);

/**
 * Shows a player's dan (skill rank) in the make-ten game. When one badge receives a player's current dan, all visible
 * badges of that player show it.
 */
@registerClass('c10ttlDanBadge')
export class c10ttlDanBadge extends Component {
  /** Color of the dan's name. */
  ink: string = INK.cream;
  /**
   * If false, the name is left empty and only the icon is visible.
   */
  hasName = true;
  private uid = 0;
  private parts: FieldsOf<typeof parts> | null = null;
  /**
   * Does nothing until `start` replaces it, so `onDestroy` can call it in any case.
   */
  private stopListening: Stop = () => {};

  override start(): void {
    // Both events begin with the uid and the dan, so one handler serves them. The badge that sent
    // the event may get it too and then just draws the same dan again.
    const handleChange = (uid: number, danId: number) => {
      if (uid === this.uid && this.node.activeInTree) this.show(danId);
    };

    this.stopListening = combineStops(
      eventMananger.AddListener(EventName.on_c10_dan_change, handleChange),
      eventMananger.AddListener(EventName.on_c10_dan_sync, handleChange),
    );
  }

  override onDestroy(): void {
    this.stopListening();
  }

  async setInfo(uid: number): Promise<void> {
    // Hide another player's dan. That of the same player stays visible while it is fetched again, so that it doesn't
    // flicker.
    if (uid !== this.uid) this.node.active = false;
    // Set before the request, so that events for the new player already count and those for the
    // previous one no longer do.
    this.uid = uid;

    // Calls can overlap. If player 2 is requested while the reply for player 1 is pending, the
    // late reply must not overwrite the newer one.
    const isCurrent = trackLatest(this);
    // A maximum age of 0 replaces the manager's default of 30 seconds, so that an older cached dan
    // isn't taken for the current one.
    const response = await hub.c10ttlDanManager.getUserDanDetail(uid, 0);
    if (!isCurrent()) return;
    if (!response) {
      this.node.active = false;
      return;
    }

    this.show(response.cur_dan_id);
    eventMananger.sendEvent(EventName.on_c10_dan_sync, uid, response.cur_dan_id, response.cur_score);
  }

  private show(danId: number): void {
    const row = danOf(danId);
    // A dan without a row in the table hides the badge.
    this.node.active = !!row;
    if (!row) return;

    // The icon and label are built when a dan is first shown and are reused after that.
    this.parts ??= fieldsOf(buildNode(parts, 'parts', this.node), parts);
    const { spr_dan, label_dan } = this.parts;

    showDanIcon(spr_dan, row.danIcon2);
    label_dan.assign({ text: this.hasName ? row.danName : '', color: this.ink });
  }
}

export const danBadge = ({
  ink = INK.cream,
  hasName = true,
  ...place
}: NodeProps & { ink?: string; hasName?: boolean } = {}): Element<'c10ttlDanBadge' | 'UITransform'> =>
  element<'c10ttlDanBadge'>({ size: BADGE_SIZE, ...place, hidden: true }, (node) => {
    // The node starts hidden and appears once `show` has a dan to draw.
    node.addComponent(c10ttlDanBadge, { ink, hasName });
  });
