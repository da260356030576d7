import { globalData } from '../../../core/state/GlobalData.ts';
import { fortmatSecond } from '../../../core/tools/times.ts';
import { Component } from '../../../engine/Component.ts';
import type { Node } from '../../../engine/Node.ts';
import { registerClass } from '../../../engine/registry.ts';
import { tween } from '../../../engine/tween.ts';
import type { Label } from '../../../engine/widgets/Label.ts';
import { hub } from '../../../hub.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { group, text, title, withComponent } from '../../../ui/kit/elements/basic.ts';
import { type Element, type FieldsOf, fieldsOf, type NodeProps } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { seatCard } from './SeatCard.ts';
import { endSearch } from './search.ts';

declare module '../../../ui/kit/layout.ts' {
  interface Kinds {
    MatchSeats: MatchSeats;
  }
}

/** A game for which the search has found an opponent. */
export interface FoundMatch {
  uids: readonly number[];
  showType?: number;
}

const seats = (place: NodeProps) =>
  group(place, {
    'ownSeat@SeatCard': seatCard({ at: [-230, 0] }),
    versus: title('VS', { at: [0, 10], fontSize: 72, font: 'text' }),
    'otherSeat@SeatCard': seatCard({ at: [230, 0] }),
    'waited@Label': text('', { at: [0, -58], font: 'text', fontSize: 28, weight: 700, color: INK.cream }),
  });
const layout = seats({});

/** Shows the player, the opponent's seat, and how long the player has been waiting for an opponent. */
@registerClass('MatchSeats')
export class MatchSeats extends Component {
  private parts!: FieldsOf<typeof layout>;
  private waitedSeconds = 0;
  /** The opponent who is shown; 0 while the seat is empty. */
  private opponentId = 0;

  override onLoad(): void {
    this.parts = fieldsOf(this.node, layout);
  }

  override onDisable(): void {
    this.stop();
  }

  private stop(): void {
    this.unschedule(this.tick);
    this.parts.waited.text = '';
  }

  private readonly tick = () => {
    this.parts.waited.text = fortmatSecond(++this.waitedSeconds);
  };

  /** Shows the player on the first seat and the opponent on the other. */
  private showPlayers(uids: readonly number[], emptyText?: string): void {
    this.opponentId = uids.find((uid) => uid !== globalData.myUid) ?? 0;
    this.parts.ownSeat.show(globalData.myUid);
    this.parts.otherSeat.show(this.opponentId, false, emptyText);
  }

  /** Shows an empty seat for the opponent while no search is running. */
  showIdle(): void {
    this.stop();
    this.showPlayers([], '等待对手');
  }

  showSearching(uids: readonly number[] = []): void {
    this.stop();
    this.showPlayers(uids, '寻找中...');
    this.waitedSeconds = 0;
    this.tick();
    this.schedule(this.tick, 1);
  }

  showOpponent({ uids }: FoundMatch): void {
    this.stop();
    hub.AudioHelper.Self?.playClip(AudioName.game_start);

    // After an accepted challenge, the opponent has been shown from the start.
    const isAlreadyShown = uids.includes(this.opponentId);
    if (isAlreadyShown) return;

    this.showPlayers(uids);
    const { node } = this.parts.otherSeat;
    node.setScale(0.6);
    tween(node).to(0.3, { scale: 1 }, { ease: 'backOut' }).start();
  }
}

export const matchSeats = (place: NodeProps): Element<'MatchSeats' | 'UITransform'> =>
  withComponent(seats(place), 'MatchSeats', MatchSeats);

/** Shows the opponent in a window that was searching for one. The search can't be canceled any more. */
export function showFoundOpponent(
  { heading, btn_cancel, seats }: { heading: Label; btn_cancel: Node; seats: MatchSeats },
  found: FoundMatch,
): void {
  endSearch();
  // If a later login finds no table, this state tells that there was one.
  globalData.awaitHand();
  heading.text = '匹配成功';
  btn_cancel.active = false;
  seats.showOpponent(found);
}
