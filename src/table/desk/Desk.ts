import { Component } from '../../engine/Component.ts';
import type { Tile } from '../board/Board.ts';
import type { Option } from '../client/offer.ts';
import type { common } from '../protocol/common.ts';
import type { Seat } from '../protocol/seats.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';

/** The component that shows a table, whatever is played there. */
export abstract class TableView extends Component {}

/**
 * What the client needs from the display of a mahjong table. When a step is shown, the board has already changed, and the
 * desk moves the tiles to their new places. Promises resolve when the hand may continue.
 */
export interface Desk extends TableView {
  /**
   * Updates the display to match the board and the marks of the hand. Tiles that are already moving to their place
   * continue.
   */
  align(): void;
  /** Clears the table for a new hand. */
  on_init(): void;
  /** Turns the table so that this seat is in front. */
  setCameraSite(site: Seat): Promise<void>;
  /** Shows this player's desk skin, or the room's own desk if it has one. */
  exchange_to_desk(uid: number): void;
  playEnterDeskAni(done: () => void): void;

  play_FapaiAni(dealt: MessageOf<typeof common.OPT_FA_PAI>['paiArr']): Promise<void>;
  play_fanLaiziAni(turned: MessageOf<typeof common.OPT_FAN_LAIZI>): Promise<void>;
  /** Shows how the tiles that players have decided to give away move in front of their hands. */
  putForward(): void;
  /** Shows how the tiles that players exchange move across the table. */
  exchange(tiles: ReadonlySet<Tile>): Promise<void>;
  /** Shows how the tiles of the suit that the player has given up move to the end of their hand. */
  sortGivenUpSuit(): void;
  /** Shows how the wild tiles, once they are known, move to their places in the player's hand. */
  sortWildTiles(): void;
  on_oper_qipai(draw: MessageOf<typeof common.OPT_MO_PAI>): Promise<void>;
  /** Shows one after another all tiles in a player's hand that aren't visible yet. */
  drawOneByOne(site: Seat): Promise<void>;
  ask_oper_chupai(discard: MessageOf<typeof common.OPT_CHU_PAI>): Promise<void>;
  /** Shows all discards that aren't visible yet. Several players may have discarded at once. */
  ask_oper_chupai_fksk(): Promise<void>;
  play_CpgAni(site: Seat, code: number, tiles: MessageOf<typeof common.OPT_CHI>['paiArr']): Promise<void>;
  /**
   * Shows a win, and announces `sign` instead of the usual word. If the winner plays on, `coverHand` turns their hand
   * face down on the board, which is shown before the winning tile moves.
   */
  play_HuAni(win: MessageOf<typeof common.OPT_HU>, sign?: string, coverHand?: () => void): Promise<void>;
  /** Lets lightning strike tiles that players have won with. Resolves when the tiles can move to their new places. */
  strikeTiles(tiles: readonly Tile[]): Promise<void>;
  /** Lays down all hands when the hand is over. `showScores` runs as soon as the first ones lie open. */
  play_Leftpai(hands: MessageOf<typeof common.OPT_DAOPAI>, showScores: () => void): Promise<void>;
  /** Lays down one player's hand and leaves everything else as it is. */
  layDown(site: Seat): void;
  /** Lets a light run over a winner's hand as soon as it is laid down. */
  play_handeff(site: Seat): void;

  deskLight_show(site: Seat): void;
  deskLeftNum: { startTimer(seconds: number): void; stopTimer(): void };

  /**
   * Lets the player choose a tile of their hand until `endChoice` is called. If `answer` leaves the tile in the hand,
   * it moves back.
   */
  askForTile(options: Option[], answer: (option: Option, tile: Tile) => Promise<void>): void;
  endChoice(): void;
}
