import { globalData } from '../../core/state/GlobalData.ts';
import { clock } from '../../engine/clock.ts';
import type { Node } from '../../engine/Node.ts';
import { LargeBackground } from '../../engine/widgets/LargeBackground.ts';
import { hub } from '../../hub.ts';
import { TableView } from '../../table/desk/Desk.ts';
import { mjTools } from '../../table/mjTools.ts';
import type { Seat, View } from '../../table/protocol/seats.ts';
import { NO_SOUND, UIEventListener } from '../../ui/click/UIEventListener.ts';
import { group, image } from '../../ui/kit/elements/basic.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { type CardBoard, ownRecords, ownSeat, ownTurn, sortForHand, type Turn } from '../board/CardBoard.ts';
import type { CardClient } from '../client/CardClient.ts';
import { playEffect } from '../client/voices.ts';
import { type CardId, idsOf } from '../rules/cardIds.ts';
import { BOMB, bombKind, checkOperBomb, isPlane, type pokerCardRecord, pokerHandType as t } from '../rules/patterns.ts';
import { cardNode, type pokerCardFlag } from './cardNode.ts';
import { type FanLook, HandFan } from './HandFan.ts';
import { OperPanel, type OwnButton } from './OperPanel.ts';
import { BLOW_UP_SECONDS } from './PlayedCards.ts';
import { SeatArea } from './SeatArea.ts';
import { raisedAfterDrag } from './selection.ts';
import { BOMB_FLIGHT, TableEffects } from './TableEffects.ts';

/** A part of the table that only some games have. */
export interface DeskPart {
  /** Shows the current state of the board. */
  align(board: CardBoard): void;
  /** Called when the cards are dealt, which takes this many seconds. */
  deal?(seconds: number): void;
}

export interface DeskLook {
  fan: FanLook;
  /** How long it takes to deal the cards, in seconds. */
  dealSeconds: number;
  /** Vertical position of the player's buttons. */
  buttonsY: number;
  /** Position of the buttons while the hand has few cards and leaves them more room. */
  smallHand?: { maxCards: number; buttonsY: number };
  /**
   * The clock next to the buttons only appears when this many seconds or fewer are left. Without a value, it is visible
   * during the whole turn.
   */
  visibleClockSeconds?: number;
  /** Buttons that only this game has, by name. */
  ownButtons?: Record<string, OwnButton>;
  /** Returns the names of the buttons for the current turn, if they differ from the usual ones. */
  offeredButtons?(board: CardBoard): readonly string[];
  /** Text above the buttons, by kind of turn. */
  tips?: Partial<Record<Turn['kind'], string>>;
  parts: readonly ((desk: CardTableView, client: CardClient) => DeskPart)[];
}

/** The player's own cards, and which of them are raised. */
export interface HandView
  extends Pick<HandFan, 'raised' | 'changed' | 'choose' | 'show' | 'deal' | 'animateNewCards' | 'glow' | 'stop'> {
  /** Raises these cards and lowers all others. `meant` says what the wild cards among them stand for. */
  raise(ids: Iterable<CardId>, meant?: readonly pokerCardRecord[]): void;
}

/** Larger than any screen, so that taps anywhere next to the cards are noticed. */
const TOUCH_AREA_SIZE = [2600, 1500] as const;

/** The sound of a play, and how long its animation takes. */
export interface PatternAnimation {
  sound: string;
  seconds: number;
}

/** The view of a card table. It always shows the current state of the board, no matter how the board got there. */
export class CardTableView extends TableView {
  look!: DeskLook;
  hand!: HandView;
  effects!: TableEffects;
  protected client!: CardClient;
  protected panel!: OperPanel;
  private readonly seatAreas = new Map<View, SeatArea>();
  private parts: DeskPart[] = [];
  /** Announcements that wait until earlier ones have ended, in the order in which they are due. */
  private readonly announcements: { dueAt: number; run: () => void; visibleSeconds: number }[] = [];
  /** The next announcement isn't shown before this time, in milliseconds. */
  private nextAnnouncementAt = 0;
  private areCardsPreloaded = false;

  /** Builds the table from back to front. */
  open(client: CardClient): void {
    this.client = client;
    const background = this.makeGround();

    // In this order: opposite, on the right, on the left, and the player's own seat.
    const views: View[] = client.game.seats === 4 ? [2, 1, 3, 0] : [1, 3, 0];
    for (const view of views) this.seatAreas.set(view, this.makeSeat(view));

    this.hand = this.makeHand();
    this.hand.choose = (dragged) => this.selectDragged(dragged);

    // Above the hand, so that cards that are being dealt don't cover any buttons.
    this.parts = this.look.parts.map((createPart) => createPart(this, client));
    this.panel = new OperPanel(this.node, client, this.hand, this.look);
    this.effects = new TableEffects(this.node, background, this.shakeDistance);
    this.schedule(() => this.tick(), 0.25);
  }

  /** How far the background moves when a bomb hits the table. */
  protected readonly shakeDistance: number = 16;

  /** Builds the background, and the area around the cards in which a tap lowers all of them. */
  protected makeGround(): Node {
    const background = buildNode(image('art://cards/table-ground', { size: [1600, 960] }), 'ground', this.node);
    background.addComponent(LargeBackground);
    const touchArea = buildNode(group({ size: TOUCH_AREA_SIZE }, {}), 'around', this.node);

    UIEventListener.forQuickTaps(touchArea).Click((touch) => {
      // This may be a thumb that rested on the table while the other one chose cards.
      if (!touch.isAlone) return;

      // A tap next to the list of possible plays only closes the list.
      if (!this.panel.close()) this.hand.raise([]);
    }, NO_SOUND);

    return background;
  }

  protected makeSeat(view: View): SeatArea {
    return new SeatArea(this.node, view);
  }

  protected makeHand(): HandView {
    return new HandFan(this.node, this.look.fan);
  }

  /** Returns the cards that are raised after the player has dragged the finger over some of them. */
  protected selectDragged(dragged: CardId[]): ReadonlySet<CardId> {
    const { game, board } = this.client;
    return raisedAfterDrag(game.analyser, ownRecords(game, board), dragged, this.hand.raised);
  }

  override onDestroy(): void {
    this.hand?.stop();
    for (const area of this.seatAreas.values()) area.stop();
  }

  /** Called when a coin room opens. Card tables have no entrance animation. */
  playEnterDeskAni(done: () => void): void {
    done();
  }

  /** Returns the part of this kind, if the game has it. */
  part<Part extends DeskPart>(type: abstract new (...args: any[]) => Part): Part | undefined {
    return this.parts.find((part) => part instanceof type) as Part | undefined;
  }

  private tick(): void {
    this.panel.tick();
    for (const area of this.seatAreas.values()) area.tick();
  }

  areaOf(site: Seat): SeatArea | undefined {
    return this.seatAreas.get(mjTools.site_2_index(site));
  }

  // ---- state of the table

  /** Shows the current state of the board. */
  align(): void {
    const { board } = this.client;
    const { turn, landlord, isOver } = board;

    for (const [site, seat] of board.seats.entries()) {
      // The player's own clock is next to the buttons.
      const hasClock = turn?.seat === site && site !== board.own;
      const isLandlord = site === landlord;
      this.areaOf(site)?.show(seat, { turn: hasClock ? turn : null, isLandlord, isOver });
    }

    this.updateHand(board);
    this.panel.node.y = this.buttonsY(board);
    this.panel.show(ownTurn(board));

    for (const part of this.parts) part.align(board);
    this.updatePlayerPanels(board);
  }

  private buttonsY(board: CardBoard): number {
    const { smallHand, buttonsY } = this.look;
    const cardCount = ownSeat(board)?.count ?? 0;
    const hasSmallHand = smallHand && cardCount <= smallHand.maxCards;
    return hasSmallHand ? smallHand.buttonsY : buttonsY;
  }

  /** Whether the player's cards can't be raised: during auto-play, and if the player can only pass. */
  protected isHandLocked(board: CardBoard): boolean {
    const isAutoPlayed = (ownSeat(board)?.auto ?? 0) > 0;
    const canOnlyPass = this.client.turn.isHopeless && !!ownTurn(board);
    return isAutoPlayed || canOnlyPass;
  }

  private updateHand(board: CardBoard): void {
    const isLocked = this.isHandLocked(board);
    if (isLocked && this.hand.raised.size) this.hand.raise([]);

    const cards = sortForHand(this.client.game, board, ownSeat(board)?.cards ?? []);
    this.hand.show(cards, (id, isLast) => this.flagsOf(id, isLast), isLocked);
  }

  /**
   * Returns the marks on a card of the player's hand. The last card is also marked if the hand is laid open or,
   * otherwise, if the player is the landlord.
   */
  private flagsOf(id: CardId, isLast: boolean): pokerCardFlag[] {
    const { board } = this.client;
    const isWild = board.wild.includes(id);
    const isOpen = ownSeat(board)?.isOpen;
    const isLandlord = board.own === board.landlord && !this.client.data.isCrowning;

    const flags: pokerCardFlag[] = [];
    if (isWild) flags.push('lai');
    if (isLast && isOpen) flags.push('mp');
    else if (isLast && isLandlord) flags.push('dz');
    return flags;
  }

  /** Shows on the players' panels who is on auto-play, and marks such as the landlord's. */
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
    // While the page is hidden, animations stand still, so the player would only see the deal after their return.
    if (!globalData.isInBackground) this.animateDeal();
    this.preloadCards();
  }

  private animateDeal(): void {
    this.hand.deal(this.look.dealSeconds, () => playEffect('eff_out_card'));
    for (const { countBadge } of this.seatAreas.values()) countBadge.deal();
    for (const part of this.parts) part.deal?.(this.look.dealSeconds);
  }

  /**
   * Creates the pictures of all cards in advance, during the first deal. Otherwise, the cards of a play would appear
   * one after another while their pictures are being drawn.
   */
  private preloadCards(): void {
    if (this.areCardsPreloaded) return;
    this.areCardsPreloaded = true;

    const cards = buildNode(group({ opacity: 0 }, {}), 'prepared', this.node);
    for (const id of idsOf(this.client.game.pack)) cardNode(cards, 'played', id);

    this.client.later(this.look.dealSeconds, () => {
      cards.active = false;
    });
  }

  /**
   * Animates a play. If the player then has only a few cards left, a warning follows. Does nothing while the page is
   * hidden; otherwise, all animations would be played at once when the player returns.
   */
  showPlay(site: Seat, code: number): void {
    if (globalData.isInBackground) return;

    const area = this.areaOf(site);
    area?.cards?.enter(code);

    const view = mjTools.site_2_index(site);
    const { sound, seconds } = this.animatePattern(site, view, code);
    playEffect(sound);

    const cardsLeft = this.client.board.seats[site]?.count ?? 0;
    const hasFewCards = !!area && cardsLeft > 0 && cardsLeft <= area.countBadge.style.lowCount;
    if (!hasFewCards) return;

    this.client.later(seconds, () => {
      playEffect('effect_jingbao');
      area.countBadge.warn();
    });
  }

  /** Announces the pattern of a play with an animation. */
  protected animatePattern(site: Seat, view: View, code: number): PatternAnimation {
    const isTeamGame = this.client.game.seats === 4;

    if (bombKind(code) === BOMB.jokers) {
      this.effects.launchRocket();
      return { sound: 'effect_huojian', seconds: 1.5 };
    }

    if (checkOperBomb(code)) {
      this.throwBombFrom(site);
      return { sound: 'effect_zhadan', seconds: 1 };
    }

    if (code === t._1n0) {
      this.effects.showPatternName(view, 'shunzi');
      return { sound: 'eff_shunzi', seconds: 0.8 };
    }

    if (code === t._2n0) {
      this.effects.showPatternName(view, isTeamGame ? 'sanliandui' : 'liandui');
      return { sound: 'eff_shunzi', seconds: 0.8 };
    }

    if (isPlane(code)) {
      this.effects.flyPlane(view, isTeamGame ? 'gangban' : 'feiji');
      return { sound: 'effect_feiji', seconds: 0.8 };
    }

    return { sound: 'effect_dapai', seconds: 0.5 };
  }

  /** Throws a bomb at the cards that it has beaten, or to the middle of the table if there are none. */
  private throwBombFrom(site: Seat): void {
    const start = this.areaOf(site)?.cards?.middle ?? [0, 0];
    const beatenSeat = this.beatenSeat(site);
    const target = beatenSeat?.cards?.middle ?? [0, 60];
    this.effects.throwBomb(start, target, () => beatenSeat?.cards?.blowUp());
    if (!beatenSeat) return;

    beatenSeat.awaitsBomb = true;
    this.client.later(BOMB_FLIGHT + BLOW_UP_SECONDS, () => {
      beatenSeat.awaitsBomb = false;
      this.align();
    });
  }

  /**
   * Returns the seat whose play a bomb has beaten: the nearest earlier seat that still has a play on the table. Returns
   * undefined if the bomb didn't have to beat anything.
   */
  private beatenSeat(site: Seat): SeatArea | undefined {
    const { seats } = this.client.board;
    if (!seats[site]?.played?.follows) return undefined;

    for (let distance = 1; distance < seats.length; distance++) {
      const earlierSeat = (site - distance + seats.length) % seats.length;
      if (seats[earlierSeat]!.played) return this.areaOf(earlierSeat);
    }

    return undefined;
  }

  showMultiplierChange(factor: number): void {
    if (factor > 1) this.effects.showMultiplier(factor);
  }

  /**
   * Runs a function after a delay, but not before the announcements on the table have ended. If several wait, they run
   * in the order in which they were due. The next one waits for at least `visibleSeconds`.
   */
  afterEffects(seconds: number, run: () => void, visibleSeconds = 0): void {
    this.announcements.push({ dueAt: clock.now() + 1000 * seconds, run, visibleSeconds });
    this.announcements.sort((a, b) => a.dueAt - b.dueAt);
    this.client.later(seconds, () => this.announceNext());
  }

  /** Runs the first of the waiting functions. Called once for each of them, when it is due. */
  private announceNext(): void {
    if (this.effects.isBusy || clock.now() < this.nextAnnouncementAt) {
      this.client.later(0.1, () => this.announceNext());
      return;
    }

    const { run, visibleSeconds } = this.announcements.shift()!;
    this.nextAnnouncementAt = clock.now() + 1000 * visibleSeconds;
    run();
  }

  /**
   * Like `afterEffects`, for announcements about the end of a hand. Does nothing if the next hand begins before earlier
   * announcements have ended, as it may while the page is hidden.
   */
  afterHand(seconds: number, run: () => void): void {
    this.afterEffects(seconds, () => {
      if (this.client.board.isOver) run();
    });
  }

  /** Shows whether the player has won. */
  showResult(hasWon: boolean): void {
    const { data, board } = this.client;
    this.afterHand(0.8, () => this.effects.showResult(hasWon, data.seatMarks(board.own).won));
  }

  /** Announces that the next hand is in a room for higher or lower stakes. */
  showRoomChange({ isHigher }: { isHigher: boolean }): void {
    this.effects.showWord(`cards/show-${isHigher ? 'shengchang' : 'jiangchang'}`, [0, 80], 1.4);
  }
}
