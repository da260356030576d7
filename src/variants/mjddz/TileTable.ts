import { type CardBoard, ownSeat, sortForHand, type Turn } from '../../cards/board/CardBoard.ts';
import type { CardId } from '../../cards/rules/cardIds.ts';
import { checkOperBomb, isPlane, pokerHandType as t } from '../../cards/rules/patterns.ts';
import { CardTableView, type HandView, type PatternAnimation } from '../../cards/view/CardTableView.ts';
import type { SeatArea } from '../../cards/view/SeatArea.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { shuffleArray } from '../../core/tools/random.ts';
import { app } from '../../engine/app.ts';
import { Node } from '../../engine/Node.ts';
import { registerClass } from '../../engine/registry.ts';
import type { Camera } from '../../engine/space/Camera.ts';
import { hub } from '../../hub.ts';
import { type Tile, WILD_FLAG } from '../../table/board/Board.ts';
import type { Compass } from '../../table/desk/Compass.ts';
import { DeskCamera } from '../../table/desk/DeskCamera.ts';
import { DeskDress } from '../../table/desk/DeskDress.ts';
import { addCameras, addCompass } from '../../table/desk/fillDesk.ts';
import { mjTools } from '../../table/mjTools.ts';
import type { View } from '../../table/protocol/seats.ts';
import type { TilePose } from '../../table/tiles/places.ts';
import { type Motion, TilePictures } from '../../table/tiles/TilePictures.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { image } from '../../ui/kit/elements/basic.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import type { TileBoard } from './TileBoard.ts';
import { GIVEN_COUNT } from './TileClient.ts';
import { TileHand } from './TileHand.ts';
import { TileSeat } from './TileSeat.ts';
import { giftPlaces, type LaidTile, otherPlaces, ownPlaces, ownTileKey, playPlaces } from './tilePlaces.ts';

/** How long the dice roll, and the time between two tiles dealt to the same hand, in seconds. */
const [DICE_TIME, DEAL_INTERVAL] = [1, 0.05];
/** While dealing, a sound is played after every fourth tile that each player receives. */
const SOUND_INTERVAL = 4;
/**
 * How long tiles take to move to another place, and to move to the partner on the other side of the table, in seconds.
 */
const [MOVE_TIME, CROSSING_TIME] = [0.12, 0.75];
/** How long tiles stay raised so that the player notices them, in seconds. */
const RAISED_TIME = 0.5;
const TABLE_CENTER = [0, 60] as const;
/**
 * Place of the strip that is shown during auto-play, if it has to be to the right of the player's last played tiles.
 */
const STRIP_BESIDE_PLAYS = { x: 388, y: -47, scale: 0.75 };
/** How far the tiles shake when a bomb is played, in units of the 3D world instead of the screen. */
const SHAKE_DISTANCE = 0.04;

interface Dealing {
  /** The player's tiles in the order in which they are dealt. They are sorted once all have been dealt. */
  order: readonly CardId[];
  /** Number of tiles that each player has received so far. */
  count: number;
}

/**
 * Shows a card game that is played with mahjong tiles: the 3D desk of the mahjong tables, with announcements and
 * buttons above it.
 */
@registerClass('TileTable')
export class TileTable extends CardTableView {
  private desk!: Node;
  private deskCamera!: DeskCamera;
  private handCamera!: Camera;
  private pictures!: TilePictures;
  /** The displayed tiles, by the keys that `tilePlaces` gives them. */
  private readonly shown = new Map<string, Tile>();
  private dress!: DeskDress;
  private releaseDress = () => {};
  private compass!: Compass;
  private turn: Turn | null = null;
  /** Null unless tiles are being dealt. */
  private dealing: Dealing | null = null;
  /** Tiles that are raised for a moment so that the player notices them. */
  private noticedIds: ReadonlySet<CardId> = new Set();

  protected override selectDragged(dragged: CardId[]): ReadonlySet<CardId> {
    const { raised } = this.hand;
    const isGivingAway = this.client.board.turn?.kind === 'give';

    // If no tile is raised yet, a drag can select a whole pattern, such as a straight.
    if (!isGivingAway && raised.size === 0) return super.selectDragged(dragged);

    // Otherwise it raises each tile, or lowers it if it was raised.
    const stillRaised = [...raised].filter((id) => !dragged.includes(id));
    const newlyRaised = dragged.filter((id) => !raised.has(id));
    const selected = [...stillRaised, ...newlyRaised];

    // When choosing the three tiles to give away, a fourth one replaces the oldest.
    return new Set(isGivingAway ? selected.slice(-GIVEN_COUNT) : selected);
  }

  /**
   * Builds the 3D desk. Returns the node with the tiles, because a bomb (a play that beats all ordinary ones) shakes
   * the returned node.
   */
  protected override makeGround(): Node {
    this.desk = app.scene.root.add(new Node('desk'));
    const { deskCamera, handCamera } = addCameras(this.desk);
    this.deskCamera = new DeskCamera(deskCamera.node);
    this.handCamera = handCamera;
    this.compass = addCompass(this.desk);
    this.dress = new DeskDress(this.desk);
    this.releaseDress = this.dress.wake();

    const tiles = this.desk.add(new Node('tiles'));
    this.pictures = new TilePictures(tiles);

    return tiles;
  }

  protected override readonly shakeDistance = SHAKE_DISTANCE;

  protected override makeSeat(view: View): SeatArea {
    return new TileSeat(this.node, view);
  }

  protected override makeHand(): HandView {
    const idOf = (tile: Tile) => this.idOfOwnTile(tile);
    return new TileHand({ camera: this.handCamera, pictures: this.pictures, idOf, lay: () => this.layTiles() });
  }

  /** Returns the id of a displayed tile. Undefined if it isn't in the player's hand. */
  private idOfOwnTile(tile: Tile): CardId | undefined {
    const ownIds = this.board.seats[this.board.own]?.cards ?? [];
    return ownIds.find((id) => this.shown.get(ownTileKey(id)) === tile);
  }

  override onDestroy(): void {
    this.releaseDress();
    super.onDestroy();
  }

  override playEnterDeskAni(done: () => void): void {
    this.deskCamera.moveToTable(this.dress.hasEnterAnimation, done);
  }

  exchange_to_desk(uid: number): void {
    this.dress.showDeskOf(uid);
  }

  private get board(): TileBoard {
    return this.client.board as TileBoard;
  }

  // ---- tiles on the table

  override align(): void {
    super.align();
    this.placeAutoPlayStrip();
    this.layTiles();
    this.updateCompass();
  }

  /**
   * Places the strip that is shown during auto-play. It must not cover the two lines of the player's hand or the tiles
   * that the player has played.
   */
  private placeAutoPlayStrip(): void {
    const { y } = this.panel.node;
    const mainForm = hub.uiManager.get_loaded_ui('UiGameMain');
    const areTwoLinesShown = y === this.look.buttonsY;
    if (areTwoLinesShown) {
      mainForm?.moveAutoPlayStrip(STRIP_BESIDE_PLAYS.x, STRIP_BESIDE_PLAYS.y, STRIP_BESIDE_PLAYS.scale);
    } else {
      mainForm?.moveAutoPlayStrip(0, y);
    }
  }

  /** If the turn has changed, shows in the middle of the table whose turn it is and how much time is left. */
  private updateCompass(): void {
    const { turn } = this.board;
    if (turn === this.turn) return;

    this.turn = turn;
    this.compass.showTurn(turn ? mjTools.site_2_index(turn.seat) : -1);
    if (turn) this.compass.startTimer(this.secondsLeft(turn));
    else this.compass.stopTimer();
  }

  /**
   * Returns how many seconds a player has left. The end of the user's own turn is known. For other players, the time is
   * computed from when their turn began.
   */
  private secondsLeft(turn: Turn): number {
    const now = globalData.getServerTime();
    const isOwnTurn = turn.seat === this.board.own;
    if (isOwnTurn) return Math.max(0, this.client.turn.endsAt - now) / 1000;

    const passedSeconds = turn.since ? Math.max(0, now / 1000 - turn.since) : 0;
    return Math.max(1, this.client.secondsFor(turn) - passedSeconds);
  }

  /** Moves the pictures of all tiles to their places. */
  private layTiles(): void {
    const places = new Map<Tile, TilePose>();
    const dropHeights = new Map<Tile, number>();
    for (const site of this.board.seats.keys()) {
      for (const { key, face, isWild, place, dropHeight } of this.tilesOf(site)) {
        const tile = this.updateTile(key, face, isWild);
        places.set(tile, place);
        dropHeights.set(tile, dropHeight);
      }
    }

    const areTilesExchanged = this.board.arriving.length > 0;
    const seconds = areTilesExchanged ? CROSSING_TIME : MOVE_TIME;

    const lookOf = ({ flag }: Tile) => ({ tint: '#ffffff', mark: flag === WILD_FLAG ? ('lai' as const) : null });
    const motionOf = (tile: Tile): Motion => ({ seconds, dropHeight: dropHeights.get(tile)!, ease: 'cubicOut' });
    this.pictures.align(places, lookOf, motionOf);
  }

  /**
   * Returns the tiles that are drawn on the table for a seat: its hand, the tiles that it gives to its partner, and its
   * last play.
   */
  private tilesOf(site: number): LaidTile[] {
    const view = mjTools.site_2_index(site);
    if (view < 0) return [];

    const { seats, own, arriving, chosen } = this.board;
    const isCrossing = arriving.length > 0;
    const gifts = chosen[site] ? giftPlaces(view, isCrossing) : [];

    const hand = site === own ? this.ownHandTiles() : this.otherHandTiles(site, view, gifts.length);
    const dealtHand = hand.slice(0, this.dealing?.count);

    const { played } = seats[site]!;
    const playedTiles = played ? playPlaces(view, played.cards) : [];

    return [...dealtHand, ...gifts, ...playedTiles];
  }

  private ownHandTiles(): LaidTile[] {
    const { board, dealing } = this;
    const hand = this.hand as TileHand;
    const { cards } = board.seats[board.own]!;
    const orderedIds = dealing ? inOrder(cards, dealing.order) : sortForHand(this.client.game, board, cards);
    // Tiles that are being exchanged lie on the table.
    const ids = orderedIds.filter((id) => !board.given.includes(id) && !board.arriving.includes(id));

    const raised = new Set(ids.filter((id) => hand.isRaised(id) || this.noticedIds.has(id)));
    return ownPlaces(ids, { raised, faces: hand.faces, isOver: board.isOver });
  }

  /** The player's tiles also can't be raised while they are being dealt, and once the hand has ended. */
  protected override isHandLocked(board: CardBoard): boolean {
    return super.isHandLocked(board) || !!this.dealing || board.isOver;
  }

  /**
   * Returns the tiles in another player's hand. A revealed hand is left out until the end, because `TileSeat` draws it.
   */
  private otherHandTiles(site: number, view: View, givenCount: number): LaidTile[] {
    const { seats, isOver } = this.board;
    const seat = seats[site]!;
    if (seat.isOpen && !isOver) return [];

    // The server doesn't sort the tiles that it reveals at the end.
    const cards = sortForHand(this.client.game, this.board, seat.cards);
    return otherPlaces(view, { ...seat, cards, count: seat.count - givenCount }, isOver);
  }

  /** Returns the displayed tile with this key, after changing its content. Creates the tile if necessary. */
  private updateTile(key: string, value: number, isWild: boolean): Tile {
    const tile = this.shown.get(key) ?? { value, flag: 0 };
    tile.value = value;
    tile.flag = isWild ? WILD_FLAG : 0;
    this.shown.set(key, tile);
    return tile;
  }

  // ---- animations

  /** Resolves after `seconds` seconds, even if the page is hidden. Never resolves if the player has left the table. */
  private pause(seconds: number): Promise<void> {
    return new Promise((resolve) => this.client.later(seconds, resolve));
  }

  /** Rolls the dice, deals tiles to all players at the same time, and then sorts the player's hand. */
  override async deal(points: readonly number[] = []): Promise<void> {
    const dealing: Dealing = { order: shuffleArray([...(ownSeat(this.board)?.cards ?? [])]), count: 0 };
    this.dealing = dealing;
    this.showCounts(false);
    this.align();

    void hub.uiManager.get_loaded_ui('UiGameMain')?.roll(points);
    await this.pause(DICE_TIME);

    // Stops if the next hand is dealt before this deal is complete.
    const isCurrent = () => this.dealing === dealing;
    while (isCurrent() && dealing.count < this.client.game.deal) {
      dealing.count++;
      this.layTiles();
      if (dealing.count % SOUND_INTERVAL === 0) hub.AudioHelper.Self?.playClip(AudioName.desk_qipai);
      await this.pause(DEAL_INTERVAL);
    }
    if (!isCurrent()) return;

    this.dealing = null;
    this.showCounts(true);
    this.align();
  }

  /** Shows or hides how many tiles each of the other players has. */
  private showCounts(areVisible: boolean): void {
    for (const site of this.board.seats.keys()) (this.areaOf(site) as TileSeat | undefined)?.showTileCount(areVisible);
  }

  /**
   * Raises tiles of the player's hand for a moment so that the player notices them: wild tiles, or those received from
   * the partner.
   */
  async raiseBriefly(ids: readonly CardId[]): Promise<void> {
    this.noticedIds = new Set(ids);
    this.layTiles();
    await this.pause(RAISED_TIME);
    this.noticedIds = new Set();
    this.layTiles();
  }

  /** Shows arrows while partners exchange tiles. Resolves when the tiles have arrived. */
  async showExchange(): Promise<void> {
    // The arrows are translucent so that the tiles below them remain visible.
    const look = { at: [0, 80], size: [380, 300], opacity: 120 } as const;
    const arrows = buildNode(image('art://tiles/swap-across', look), 'way', this.effects.node);
    await this.pause(CROSSING_TIME + 0.2);
    arrows.destroy();
  }

  /**
   * Announces the pattern of a play like the three-player card game does, but bombs always hit the middle of the table.
   */
  protected override animatePattern(site: number, view: View, code: number): PatternAnimation {
    if (checkOperBomb(code)) {
      this.effects.throwBomb(this.areaOf(site)!.middleOfPlay, TABLE_CENTER, () => {});
      return { sound: 'effect_zhadan', seconds: 1 };
    }

    const isRunOfPairs = code === t._2n0;
    if (isRunOfPairs) {
      this.effects.showPatternName(view, 'liandui');
      return { sound: 'eff_shunzi', seconds: 0.8 };
    }

    if (isPlane(code)) {
      this.effects.flyPlane(view);
      return { sound: 'effect_feiji', seconds: 0.8 };
    }

    return super.animatePattern(site, view, code);
  }
}

/** Returns the tiles in the order in which they appear in `order`. */
const inOrder = (ids: readonly CardId[], order: readonly CardId[]): CardId[] =>
  ids.toSorted((a, b) => order.indexOf(a) - order.indexOf(b));
