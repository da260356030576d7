import type { Component } from '../../engine/Component.ts';
import type { Tile } from '../board/Board.ts';
import type { Option } from '../client/offer.ts';
import type { common } from '../protocol/common.ts';
import type { Seat } from '../protocol/seats.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';

type Message<Id> = MessageOf<typeof common, Id>;

/**
 * What the client asks of the picture of a mahjong table, the component of the node "GameDesk". When a step is shown the
 * board has changed already: the desk moves the tiles to where they lie now. Promises resolve when the hand may go on.
 */
export interface Desk extends Component {
  /** Makes the picture equal to the board and the marks of the hand; what is on its way there is left alone. */
  align(): void;
  /** An empty table for a new hand. */
  on_init(): void;
  /** Turns the table so that this seat is in front. */
  setCameraSite(site: Seat): Promise<void>;
  /** All play on the desk that this player wears. */
  exchange_to_desk(uid: number): void;
  playEnterDeskAni(done: () => void): void;

  play_FapaiAni(dealt: Message<110>['paiArr']): Promise<void>;
  play_fanLaiziAni(turned: Message<114>): Promise<void>;
  /** Tiles that change hands travel over the table. */
  exchange(tiles: ReadonlySet<Tile>): Promise<void>;
  on_oper_qipai(draw: Message<111>): Promise<void>;
  ask_oper_chupai(discard: Message<200>): Promise<void>;
  /** All discards that aren't seen yet, of several players at once. */
  ask_oper_chupai_fksk(): Promise<void>;
  play_CpgAni(site: Seat, code: number, tiles: Message<201>['paiArr']): Promise<void>;
  play_HuAni(win: Message<206>, sign?: string): Promise<void>;
  /** `showScores` runs when the winner's hand lies open. */
  play_Leftpai(hands: Message<501>, showScores: () => void): Promise<void>;
  /** One hand lies down, while everything else stays as it is. */
  layDown(site: Seat): void;
  /** A light runs over a winner's hand as soon as it lies there. */
  play_handeff(site: Seat): void;

  deskLight_show(site: Seat): void;
  deskLeftNum: { startTimer(seconds: number): void; stopTimer(): void };

  /** Lets the player choose a tile of his hand; ends with `endChoice`. What an `answer` leaves in the hand goes back. */
  askForTile(options: Option[], answer: (option: Option, tile: Tile) => Promise<void>): void;
  endChoice(): void;
}
