import { Component } from '../../engine/Component.ts';
import type { Node } from '../../engine/Node.ts';
import { registerClass } from '../../engine/registry.ts';
import { hub } from '../../hub.ts';
import { mjTools } from '../../table/mjTools.ts';
import type { Seat, View } from '../../table/protocol/seats.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { group, image } from '../../ui/kit/elements/basic.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { type CardBoard, ownRecords, ownSeat, ownTurn, sortForHand, type Turn } from '../board/CardBoard.ts';
import type { CardClient } from '../client/CardClient.ts';
import { playEffect } from '../client/voices.ts';
import { type CardId, idsOf } from '../rules/cardIds.ts';
import { bombKind, isPlane, type pokerCardRecord, pokerHandType as t } from '../rules/patterns.ts';
import { cardNode, type pokerCardFlag } from './cardNode.ts';
import { type FanLook, HandFan } from './HandFan.ts';
import { OperPanel, type OwnButton } from './OperPanel.ts';
import { SeatArea } from './SeatArea.ts';
import { raisedAfterDrag } from './selection.ts';
import { TableEffects } from './TableEffects.ts';

/** A part of the table that only some games have. */
export interface DeskPart {
  align(board: CardBoard): void;
}

export interface DeskLook {
  fan: FanLook;
  /** How long it takes to deal the cards, in seconds. */
  dealing: number;
  /** Vertical position of the buttons; a large hand may push them up. */
  buttons: number;
  /** Position of the buttons while the hand has at most `most` cards. */
  low?: { most: number; buttons: number };
  /** For tables that have another clock: the clock next to the buttons only appears for this many last seconds. */
  lastSeconds?: number;
  /** Buttons that only this game has. `offers` returns the buttons of a turn, if they differ from the usual ones. */
  own?: Record<string, OwnButton>;
  offers?(board: CardBoard): readonly string[];
  /** Text above the buttons, by kind of turn. */
  tips?: Partial<Record<Turn['kind'], string>>;
  parts: readonly ((desk: CardTableView, client: CardClient) => DeskPart)[];
}

/** The player's own cards, and which of them are raised. */
export interface HandView extends Pick<HandFan, 'raised' | 'changed' | 'choose' | 'show' | 'deal' | 'glow' | 'stop'> {
  /** Raises these cards and lowers all others. `meant` says what the wild cards among them stand for. */
  raise(ids: Iterable<CardId>, meant?: readonly pokerCardRecord[]): void;
}

const SCREEN_SIZE = [2600, 1500] as const;

/** The view of a card table. It always shows the current state of the board, no matter how the board got there. */
@registerClass('CardTableView')
export class CardTableView extends Component {
  look!: DeskLook;
  hand!: HandView;
  effects!: TableEffects;
  protected client!: CardClient;
  protected panel!: OperPanel;
  private seats: SeatArea[] = [];
  private parts: DeskPart[] = [];

  /** Builds the table from back to front. */
  open(client: CardClient): void {
    this.client = client;
    const background = this.makeGround();
    const views: View[] = client.game.seats === 4 ? [2, 1, 3, 0] : [1, 3, 0];
    const areas = new Map(views.map((view) => [view, this.makeSeat(view)]));
    this.seats = [0, 1, 2, 3].map((view) => areas.get(view)!);
    this.parts = this.look.parts.map((part) => part(this, client));
    this.hand = this.makeHand();
    this.hand.choose = (dragged) => {
      const { game, board } = client;
      return raisedAfterDrag(game.analyser, ownRecords(game, board), dragged, this.hand.raised);
    };
    this.panel = new OperPanel(this.node, this.look.buttons, client, this.hand, this.look);
    this.effects = new TableEffects(this.node, background, this.shakeDistance);
    this.schedule(() => this.tick(), 0.25);
  }

  /** How far the background moves when a bomb hits the table. */
  protected readonly shakeDistance: number = 16;

  protected makeGround(): Node {
    const background = buildNode(image('art://cards/table-ground', { size: [1600, 960] }), 'ground', this.node);
    const touchArea = buildNode(group({ size: SCREEN_SIZE }, {}), 'around', this.node);
    UIEventListener.Get(touchArea, false).Click(() => {
      // A tap next to the list of possible plays only closes the list.
      if (!this.panel.close()) this.hand.raise([]);
    }, null);
    return background;
  }

  protected makeSeat(view: View): SeatArea {
    return new SeatArea(this.node, view);
  }

  protected makeHand(): HandView {
    return new HandFan(this.node, this.look.fan);
  }

  override onDestroy(): void {
    this.hand?.stop();
  }

  /** Called when a coin room opens. Card tables have no entrance animation. */
  playEnterDeskAni(done: () => void): void {
    done();
  }

  part<Part extends DeskPart>(type: abstract new (...args: any[]) => Part): Part | undefined {
    return this.parts.find((part) => part instanceof type) as Part | undefined;
  }

  private tick(): void {
    this.panel.tick();
    for (const area of this.seats) area?.tick();
  }

  areaOf(site: Seat): SeatArea | undefined {
    return this.seats[mjTools.site_2_index(site)];
  }

  // ---- state of the table

  align(): void {
    const { board, turn } = this.client;
    for (const [site, seat] of board.seats.entries()) {
      const isInTurn = board.turn?.seat === site && site !== board.own;
      this.areaOf(site)?.show(seat, isInTurn ? board.turn : null, site === board.landlord, board.isOver);
    }
    const isAutoPlayed = (ownSeat(board)?.auto ?? 0) > 0;
    this.updateHand(board, isAutoPlayed || (turn.isHopeless && !!ownTurn(board)));
    const { low, buttons } = this.look;
    this.panel.node.y = low && (ownSeat(board)?.count ?? 0) <= low.most ? low.buttons : buttons;
    this.panel.show(ownTurn(board));
    for (const part of this.parts) part.align(board);
    this.updatePlayerPanels(board);
  }

  private updateHand(board: CardBoard, isLocked: boolean): void {
    const own = ownSeat(board);
    const cornerFlags: pokerCardFlag[] = own?.isOpen ? ['mp'] : board.own === board.landlord ? ['dz'] : [];
    const flagsOf = (id: CardId, isLast: boolean): pokerCardFlag[] => [
      ...(board.wild.includes(id) ? (['lai'] as const) : []),
      ...(isLast ? cornerFlags : []),
    ];
    if (isLocked && this.hand.raised.size) this.hand.raise([]);
    this.hand.show(sortForHand(this.client.game, board, own?.cards ?? []), flagsOf, isLocked);
  }

  private updatePlayerPanels(board: CardBoard): void {
    const playerPanels = hub.uiManager.get_loaded_ui('UiGameUser');
    if (!playerPanels) return;
    for (const [site, { auto }] of board.seats.entries()) {
      const view = mjTools.site_2_index(site);
      playerPanels.set_userdelegate(view, auto > 0);
    }
    playerPanels.showMarks();
  }

  // ---- animations

  deal(): void {
    this.hand.deal(this.look.dealing, () => playEffect('eff_out_card'));
    for (const area of this.seats) area?.deal();
    this.preloadCards();
  }

  /** Draws all cards in advance during the first deal. Otherwise the cards of a play would appear one after another. */
  private preloadCards(): void {
    if (this.node.child('prepared')) return;
    const cards = buildNode(group({ opacity: 0 }, {}), 'prepared', this.node);
    for (const id of idsOf(this.client.game.pack)) cardNode(cards, 'played', id);
    this.client.later(this.look.dealing, () => {
      cards.active = false;
    });
  }

  showPlay(site: Seat, code: number): void {
    const { board } = this.client;
    const area = this.areaOf(site);
    const view = mjTools.site_2_index(site);
    const kind = bombKind(code);
    area?.cards?.enter(code);
    const [sound, seconds] = this.animatePattern(site, view, code, kind);
    playEffect(sound);
    const left = board.seats[site]?.count ?? 0;
    if (!left || left > (area?.lowCardCount ?? 0)) return;
    this.client.later(seconds, () => {
      playEffect('effect_jingbao');
      area?.warn();
    });
  }

  /** Animates the pattern of a play. Returns its sound, and how long the animation takes in seconds. */
  protected animatePattern(site: Seat, view: View, code: number, kind?: string): [sound: string, seconds: number] {
    const isTeamGame = this.client.game.seats === 4;
    if (kind === 'w') {
      this.effects.rocket();
      return ['effect_huojian', 1.5];
    }
    if (kind) {
      const hit = this.beatenSeat(site);
      const from = this.areaOf(site)?.middleOfPlay ?? [0, 0];
      this.effects.bomb(from, hit?.middleOfPlay ?? [0, 60], () => hit?.cards?.blowUp());
      return ['effect_zhadan', 1];
    }
    if (code === t._1n0 || code === t._2n0) {
      this.effects.pattern(view, code === t._1n0 ? 'shunzi' : isTeamGame ? 'sanliandui' : 'liandui');
      return ['eff_shunzi', 0.8];
    }
    if (!isPlane(code)) return ['effect_dapai', 0.5];
    if (isTeamGame) this.effects.pattern(view, 'gangban');
    else this.effects.plane(view);
    return ['effect_feiji', 0.8];
  }

  /** The seat whose cards a bomb has beaten: the last one before it that still has some on the table. */
  private beatenSeat(site: Seat): SeatArea | undefined {
    const { seats } = this.client.board;
    if (!seats[site]?.played?.follows) return undefined;
    const earlierSeats = seats.map((_, step) => (site - 1 - step + 2 * seats.length) % seats.length);
    const hit = earlierSeats.find((at) => at !== site && seats[at]!.played);
    return hit === undefined ? undefined : this.areaOf(hit);
  }

  showTimes(factor: number): void {
    if (factor > 1) this.effects.times(factor);
  }

  /** Runs a function after a delay, but not before the announcements on the table have ended. */
  afterEffects(seconds: number, run: () => void): void {
    this.client.later(seconds, () => (this.effects.isBusy ? this.afterEffects(0.1, run) : run()));
  }

  /** Shows whether the player has won. */
  showResult(hasWon: boolean): void {
    const { data, board } = this.client;
    this.afterEffects(0.8, () => this.effects.result(hasWon, data.seatMarks(board.own).won));
  }

  showRoomChange(isHigher: boolean): void {
    this.effects.showWord(`cards/show-${isHigher ? 'shengchang' : 'jiangchang'}`, [0, 80], 1.4);
  }
}
