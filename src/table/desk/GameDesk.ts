import { combineStops } from '../../core/events/combineStops.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { settingHelper } from '../../core/records/SettingHelper.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableData, tableDataOrNull } from '../../core/state/openTable.ts';
import { app } from '../../engine/app.ts';
import type { Stop } from '../../engine/clock.ts';
import type { Ease } from '../../engine/easing.ts';
import type { Vec2, Vec3 } from '../../engine/math.ts';
import { Node } from '../../engine/Node.ts';
import { registerClass } from '../../engine/registry.ts';
import type { Camera } from '../../engine/space/Camera.ts';
import { hub } from '../../hub.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { COVERED_FLAG, handOf, isGivenUp, type SeatTiles, type Tile, wonTilesOf } from '../board/Board.ts';
import type { MjSoundBase } from '../client/MjSoundBase.ts';
import { type HelpedDraw, mjDataBase } from '../client/mjDataBase.ts';
import type { Option } from '../client/offer.ts';
import { waitEvenIfHidden } from '../client/waitEvenIfHidden.ts';
import { mjTools } from '../mjTools.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import type { common } from '../protocol/common.ts';
import type { Seat } from '../protocol/seats.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import { signNameOf } from '../screens/callSigns.ts';
import { showJackpot } from '../shows/jackpot/showJackpot.ts';
import { announcementOf } from '../table.ts';
import { type Look, lookOf, secondAdviceOf } from '../tiles/looks.ts';
import { type Arrangement, placesOf, shownDiscardPose, type TilePose } from '../tiles/places.ts';
import { type Motion, TilePictures } from '../tiles/TilePictures.ts';
import type { Compass } from './Compass.ts';
import { type Desk, TableView } from './Desk.ts';
import { DeskCamera } from './DeskCamera.ts';
import { DeskDress } from './DeskDress.ts';
import { type DealtHand, layFaceDown, placeInDealtOrder } from './dealtHand.ts';
import { HandInput } from './HandInput.ts';
import { LatestTileMark } from './LatestTileMark.ts';
import { ScreenFit } from './ScreenFit.ts';
import { StandingWall } from './StandingWall.ts';
import { TileLights } from './TileLights.ts';

/** How tiles move on the table, for example when they are discarded or claimed. Times are in seconds. */
const CLOSE_GAP_MOTION: Motion = { seconds: 0.15, delay: 0.12 };
/** A drawn tile passes over the other tiles on its way into the player's hand. */
const INSERT_MOTION: Motion = { seconds: 0.3, liftHeight: 0.2 };
/** Also used for the tiles of the deal. */
const DRAW_MOTION: Motion = { seconds: 0.16, ease: 'cubicOut', dropHeight: 0.06 };
/** A tile drawn after a kong falls from high above. */
const AFTER_KONG: HelpedDraw = {
  motion: { seconds: 0.4, ease: 'cubicOut', dropHeight: 0.45 },
  sound: AudioName.desk_gangBig,
};
const DISCARD_MOTION: Motion = { seconds: 0.24, ease: 'quadOut', liftHeight: 0.25 };
/** How high above the desk a tile starts that the player has dragged out of their hand. */
const DROP_HEIGHT = 0.35;
/** How long another player's discard is shown enlarged, in seconds, if the player has chosen that. */
const ENLARGED_TIME = 0.35;
const EXCHANGE_MOTION: Motion = { seconds: 0.75, ease: 'quadInOut', liftHeight: 0.35 };
const LOWER_MOTION: Motion = { seconds: 0.5 };
const TURN_MOTION: Motion = { seconds: 0.4, liftHeight: 0.3 };
const CLAIM_MOTION: Motion = { seconds: 0.28, ease: 'cubicOut' };
/** Tiles that a player claims or lays out, for example for a kong, pass over the other tiles on the way. */
const PASS_OVER_MOTION: Motion = { ...CLAIM_MOTION, liftHeight: 0.2 };
/** A winning tile that the player has drawn themselves is lifted, turned up and slammed down. */
const SLAM_MOTION: Motion = { seconds: 0.36, ease: 'quadIn', liftHeight: 0.25 };
const LIE_DOWN_MOTION = { seconds: 0.3, ease: 'backOut' as Ease };
/** If a winner plays on: how long the sign for the win is shown before they lay down their hand, in seconds. */
const SIGN_TIME = 0.2;
/** How long lightning strikes the winning tile before it moves, in seconds. */
const FLASH_TIME = 0.15;
/**
 * How long the hand that is laid down first, usually the winner's, lies open before the other hands follow, in seconds.
 */
const OTHERS_DELAY = 1.2;
/** How long the first hand lies open before the scores appear, in seconds. */
const SCORES_DELAY = 0.5;
/** Signs that are announced for a kong, and for a kong with the tile drawn after another one. */
const KONG_SIGNS: readonly string[] = ['gang', 'gangshanggang'];
/** Sign that is announced when a player lays a flower tile aside. */
const FLOWER_SIGN = 'buhua';
/** Players are dealt four tiles in each round, which takes this many seconds. */
const [GROUP_SIZE, ROUND_TIME] = [4, 0.28];
/** After the deal, the player's tiles fall on their faces, and stand up again in their sorted places. */
const FLIP_MOTION: Motion = { seconds: 0.18, ease: 'quadInOut' };
/** Seconds for which the tile that was turned up in the standing wall stays there before the wall is removed. */
const TURNED_TILE_TIME = 1.5;
function enlargedDiscardMotion(site: Seat): Motion {
  return { ...DISCARD_MOTION, delay: ENLARGED_TIME, enlargedAt: shownDiscardPose(mjTools.site_2_index(site)) };
}

/** How a face-down tile looks. */
const FACE_DOWN_LOOK = lookOf({ value: 0, flag: 0 }, null, { isBarred: false, isLit: false });

/** The display of the table: moves the tiles to their places on the board, in the way that each step needs. */
@registerClass('GameDesk')
export class GameDesk extends TableView implements Desk {
  tiles!: TilePictures;
  deskLeftNum!: Compass;
  handCamera!: Camera;
  deskCamera!: Camera;
  lights!: TileLights;
  private latestMark!: LatestTileMark;
  private cameraMover!: DeskCamera;
  private skins!: DeskDress;
  private input!: HandInput;
  private readonly standingWall = new StandingWall();
  /** How the player's hand is shown while it is being dealt. Null after the deal. */
  private dealtHand: DealtHand | null = null;
  /** The tiles that players could lay out or claim after the last step: those in their hands, and the last discard. */
  private playableTiles: ReadonlySet<Tile> = new Set();
  private stopListening: Stop = () => {};

  override onLoad(): void {
    this.tiles = new TilePictures(this.node.add(new Node('tiles')));
    this.cameraMover = new DeskCamera(this.deskCamera.node);

    // Needs the tiles from above.
    this.lights = new TileLights(this);
    this.latestMark = new LatestTileMark(this);
    this.input = new HandInput(this);
    this.skins = new DeskDress(this.node);

    this.stopListening = combineStops(
      this.input.wake(),
      this.skins.wake(),
      // The next hand may be played at another desk, so this one is cleared.
      eventMananger.AddListener(EventName.gold_re_start_match, () => this.clearTable()),
      app.resized.on(() => {
        if (this.loadedData) this.align();
      }),
    );
  }

  private clearTable(): void {
    this.loadedData?.init();
    this.on_init();
  }

  override onDestroy(): void {
    this.stopListening();
    this.lights.clear();
    this.latestMark.clear();
  }

  /** Null while the table is already shown but the hand's data hasn't arrived. */
  get loadedData(): mjDataBase | null {
    return tableDataOrNull(mjDataBase);
  }

  get data(): mjDataBase {
    return tableData(mjDataBase);
  }

  /** The tiles of the player who sits at the front of the table. */
  private get ownSeat(): SeatTiles {
    const { seats } = this.data.board;
    return seats[globalData.ownerSite] ?? seats[0]!;
  }

  override wait(seconds: number): Promise<void> {
    return waitEvenIfHidden(this, seconds);
  }

  // ---- display and board

  align(): void {
    this.arrangeTiles(() => null);
    this.latestMark.align();

    const { seats, latest } = this.data.board;
    this.playableTiles = new Set([...seats.flatMap(handOf), ...(latest?.tiles ?? [])]);
  }

  /**
   * Shows which tile the player touches. Tiles that an animation is about to move, such as another player's winning tile,
   * stay where they are.
   */
  showTouch(): void {
    const ownTiles = new Set(handOf(this.ownSeat));
    this.arrangeTiles((tile, place) => {
      const isOwnVisible = ownTiles.has(tile) && !!this.tiles.nodeOf(tile);
      return isOwnVisible || this.tiles.isBoundFor(tile, place) ? null : 'later';
    });
  }

  /**
   * Puts every tile in the place that the board says. `motionOf` returns how a tile moves there: with an animation, at
   * once (null), or not yet ('later').
   */
  private arrangeTiles(motionOf: (tile: Tile, place: TilePose) => Motion | 'later' | null): void {
    const { board, hand } = this.data;
    const ownTiles = new Set(handOf(this.ownSeat));
    this.node.component(ScreenFit)?.showHand(ownTiles.size);

    const places = placesOf(board, hand, mjTools.site_2_index, this.data);
    for (const [tile, place] of this.standingWall.places) places.set(tile, place);
    if (this.dealtHand) this.placeDealtHand(places, this.dealtHand);
    // A tile that the player drags stays at their finger while others move.
    const isDragged = (tile: Tile) => tile === hand.dragged && ownTiles.has(tile);
    this.tiles.align(
      places,
      (tile) => this.lookOfTile(tile, ownTiles.has(tile)),
      (tile) => (isDragged(tile) ? 'later' : motionOf(tile, places.get(tile)!)),
    );

    const ownPlaces = [...ownTiles].map((tile) => places.get(tile)!);
    this.lights.showWinFlames(ownPlaces);
    this.lights.showSmallFlames(this.data.burningTiles.map((tile) => places.get(tile)!));
    this.deskLeftNum.showTilesLeft(board.wall);
  }

  /** Changes the places of the player's hand to those that its tiles have during the deal. */
  private placeDealtHand(places: Map<Tile, TilePose>, { isSorted, isFaceDown }: DealtHand): void {
    const { ownSeat } = this;
    if (!isSorted) placeInDealtOrder(places, ownSeat.hand, this.data.sortTiles(ownSeat).toReversed());
    // Onlookers always see the backs of these tiles.
    const knownTiles = handOf(ownSeat).filter(({ value }) => value);
    if (isFaceDown) layFaceDown(places, knownTiles);
  }

  /** Returns how a tile looks. `isOwn` is true for the tiles in the player's hand. */
  private lookOfTile(tile: Tile, isOwn: boolean): Look {
    const { data, ownSeat } = this;
    // The server may have sent the value of a face-down tile, and highlighting it would reveal it.
    if (!isOwn && tile.flag === COVERED_FLAG) return FACE_DOWN_LOOK;

    const mark = data.markOf(tile, isOwn);
    const secondMark = isOwn ? secondAdviceOf(mark, tile, data.hand) : null;
    const worth = data.worthMarkOf(tile, isOwn);
    const worthMark = worth === mark ? null : worth;

    // The player's tiles are dimmed if they can't be played, unless they lie open and must stay readable. Once somebody
    // has won, it no longer matters that a declaration has fixed the hand.
    const isInClosedHand = isOwn && tile.facing !== 'up';
    const isUnplayable = !data.isOver && data.isBarred(tile);
    const isBarred = isInClosedHand && (isUnplayable || isGivenUp(ownSeat, tile));
    const isLit = data.isLit(tile, isOwn);

    return { ...lookOf(tile, mark, { isBarred, isLit, worthMark }), secondMark, face: data.faceOf(tile) };
  }

  on_init(): void {
    this.cameraMover.reset();
    this.standingWall.clear();
    this.dealtHand = null;
    this.input.endChoice();
    this.tiles.clear();
    this.lights.clear();
    this.latestMark.clear();

    hub.uiManager.get_loaded_ui('UiGameUser')?.hideflg();
    hub.uiManager.get_loaded_ui('UiGameMain')?.recshow_laizi([]);
    if (!globalData.IsReplaying) showJackpot((form) => form.initLayer());

    this.deskLeftNum.stopTimer();
    this.deskLeftNum.showTurn(-1);
    this.deskLeftNum.showTilesLeft(-1);
  }

  /**
   * The seat at the front of the table always has the same place on the screen, so the camera doesn't move; only the
   * tiles are rearranged.
   */
  async setCameraSite(_site: Seat): Promise<void> {
    this.deskLeftNum.showWinds();
    this.align();
  }

  exchange_to_desk(uid: number): void {
    this.skins.showDeskOf(uid);
  }

  playEnterDeskAni(done: () => void): void {
    this.cameraMover.moveToTable(this.skins.hasEnterAnimation, done);
  }

  // ---- steps of a hand

  async play_FapaiAni(dealt: MessageOf<typeof common.OPT_FA_PAI>['paiArr']): Promise<void> {
    const { havePaiShan: hasStandingWall, currTouzi: dice } = this.data;
    void hub.uiManager.get_loaded_ui('UiGameMain')?.roll(dice);
    this.tiles.clear();
    if (hasStandingWall) this.buildWall();
    hub.AudioHelper.Self?.playClip(hasStandingWall ? AudioName.desk_wall : AudioName.desk_begin);
    this.dealtHand = { isSorted: false, isFaceDown: false };
    await this.wait(0.8);

    // In each round, four tiles appear in every hand and disappear from the standing wall.
    const dealRounds = this.dealRounds();
    const lastRound = Math.max(0, ...dealRounds.values());
    const tilesPerRound = GROUP_SIZE * this.data.board.seats.length;
    const dealRound = async (round: number) => {
      await this.wait(round * ROUND_TIME);
      hub.AudioHelper.Self?.playClip(AudioName.desk_qipai);
      this.standingWall.take(Math.min(tilesPerRound, dealt.length - round * tilesPerRound));
      this.arrangeTiles((tile) => ((dealRounds.get(tile) ?? 0) <= round ? DRAW_MOTION : 'later'));
    };

    // Schedule all rounds at once. If each one began after the previous wait, a slow device would delay every round by up
    // to a frame.
    await Promise.all(Array.from({ length: lastRound + 1 }, (_, round) => dealRound(round)));
    await this.wait(ROUND_TIME);
    await this.sortDealtHand();
  }

  /** Returns for each tile the round in which it is dealt, starting with 0. The hands fill from left to right. */
  private dealRounds(): Map<Tile, number> {
    const rounds = new Map<Tile, number>();
    for (const seat of this.data.board.seats) {
      const isOwn = seat === this.ownSeat;
      const handFromLeft = isOwn ? seat.hand : this.data.sortTiles(seat).toReversed();
      const tilesFromLeft = [...handFromLeft, ...seat.drawn];
      for (const [index, tile] of tilesFromLeft.entries()) rounds.set(tile, Math.floor(index / GROUP_SIZE));
    }
    return rounds;
  }

  /** Turns the player's tiles face down, sorts them, and turns them up again. */
  private async sortDealtHand(): Promise<void> {
    // The table may have been restored during the deal, which shows the hand as it is.
    if (!this.dealtHand) return;

    this.dealtHand = { isSorted: false, isFaceDown: true };
    this.arrangeTiles(() => FLIP_MOTION);
    await this.wait(FLIP_MOTION.seconds);

    // Nobody sees how the tiles change places, because they lie face down.
    this.dealtHand = { isSorted: true, isFaceDown: true };
    this.arrangeTiles(() => null);

    this.dealtHand = null;
    this.arrangeTiles(() => FLIP_MOTION);
    await this.wait(FLIP_MOTION.seconds);
  }

  private buildWall(): void {
    this.standingWall.build(mjTools.site_2_index(this.data.currZhuangSite), this.data.currTouzi);
    this.tiles.align(this.standingWall.places, () => FACE_DOWN_LOOK);
  }

  /** Turns up the next tile of the standing wall, then removes the wall so that there is room for discards. */
  async turnUpWallTile(value: number): Promise<void> {
    const turnedTile = this.standingWall.turnUpNext(value);
    if (!turnedTile) return;
    this.cameraMover.showFromAbove(this.standingWall.places.get(turnedTile)!);
    this.arrangeTiles((tile) => (tile === turnedTile ? TURN_MOTION : 'later'));
    await this.wait(TURNED_TILE_TIME);
    this.cameraMover.reset();
    this.standingWall.clear();
    this.align();
  }

  async play_fanLaiziAni(_turned: MessageOf<typeof common.OPT_FAN_LAIZI>): Promise<void> {
    await hub.uiManager.get_loaded_ui('UiGameMain')?.show_laizi(this.data.board.wild);
    this.sortWildTiles();
    await this.wait(0.3);
  }

  sortWildTiles(): void {
    // Without its second argument, `markOf` returns no advice about discards, so only wild and other special tiles have
    // a mark.
    this.arrangeTiles((tile) => (this.data.markOf(tile) ? INSERT_MOTION : CLOSE_GAP_MOTION));
  }

  putForward(): void {
    const arrangement: Arrangement = this.data;
    const seats = [...this.data.board.seats.keys()];
    const forwardTiles = new Set(seats.flatMap((site) => arrangement.putForward?.(site) ?? []));
    this.arrangeTiles((tile) => (forwardTiles.has(tile) ? PASS_OVER_MOTION : CLOSE_GAP_MOTION));
  }

  async exchange(exchanged: ReadonlySet<Tile>): Promise<void> {
    this.input.endChoice();

    // The tiles that the player has received are raised for a moment.
    const { hand } = this.data;
    hand.picks = handOf(this.ownSeat).filter((tile) => exchanged.has(tile));
    this.arrangeTiles((tile) => (exchanged.has(tile) ? EXCHANGE_MOTION : CLOSE_GAP_MOTION));
    await this.wait(EXCHANGE_MOTION.seconds + 0.15);

    hand.picks = null;
    this.arrangeTiles(() => LOWER_MOTION);
    await this.wait(LOWER_MOTION.seconds);
  }

  sortGivenUpSuit(): void {
    this.arrangeTiles((tile) => (isGivenUp(this.ownSeat, tile) ? INSERT_MOTION : CLOSE_GAP_MOTION));
  }

  async on_oper_qipai({ pSite: site, showAni: drawKind }: MessageOf<typeof common.OPT_MO_PAI>): Promise<void> {
    // `drawKind` is 0 for ordinary draws. All others have a motion and a sound of their own, which are those of a draw
    // after a kong unless the game defines them.
    const usualDraw = drawKind ? AFTER_KONG : null;
    const specialDraw = this.data.helpedDraws[drawKind] ?? usualDraw;

    const { drawn } = this.data.board.seats[site]!;
    const drawMotion = specialDraw?.motion ?? DRAW_MOTION;
    this.arrangeTiles((tile) => (drawn.includes(tile) ? drawMotion : CLOSE_GAP_MOTION));
    if (site === globalData.mySite) this.input.clearCurDragpai();

    if (specialDraw) hub.AudioHelper.Self?.playClip(specialDraw.sound);
    else if (site === globalData.ownerSite) hub.AudioHelper.Self?.playClip(AudioName.desk_qipai);
    await this.wait(0.2);
  }

  async drawOneByOne(site: Seat): Promise<void> {
    if (site === globalData.mySite) {
      // A dragged tile must go back first. Otherwise, `clearCurDragpai` would show all new tiles at once.
      this.input.endChoice();
      this.input.clearCurDragpai();
    }

    // Tiles that aren't visible yet have no node.
    const hand = handOf(this.data.board.seats[site]!);
    const hiddenTiles = hand.filter((tile) => !this.tiles.nodeOf(tile));

    while (hiddenTiles.length) {
      const drawnTile = hiddenTiles.shift();
      this.arrangeTiles((tile) => {
        if (hiddenTiles.includes(tile)) return 'later';
        return tile === drawnTile ? DRAW_MOTION : CLOSE_GAP_MOTION;
      });

      if (site === globalData.ownerSite) hub.AudioHelper.Self?.playClip(AudioName.desk_qipai);
      await this.wait(0.2);
    }
  }

  /** Shows a discard, and how the player's hand closes the gap. */
  async ask_oper_chupai({ pSite: discarder }: MessageOf<typeof common.OPT_CHU_PAI>): Promise<void> {
    this.latestMark.storeLatest();

    const discarded = this.data.board.latest!.tiles;
    const firstDiscard = discarded[0]!;
    const isCovered = firstDiscard.flag === COVERED_FLAG;
    if (!isCovered) this.announceMove(discarder, Opt_Enum_MJ.OPT_CHU_PAI, firstDiscard.value);

    // With this setting, other players' discards are first shown enlarged.
    const isOwn = discarder === globalData.ownerSite;
    const isEnlarged = settingHelper.chupaifangda && !isOwn && !isCovered;
    const dropPoint = this.input.dropPointOf(firstDiscard);
    const ownMotion = { ...DISCARD_MOTION, draggedTo: dropPoint && this.aboveDesk(dropPoint) };
    const discardMotion = isEnlarged ? enlargedDiscardMotion(discarder) : ownMotion;

    // The tile that the player drew before may now have to move to its sorted place in the hand.
    const inserted = this.tileToInsert();
    this.arrangeTiles((tile) => {
      if (discarded.includes(tile)) return discardMotion;
      return tile === inserted ? INSERT_MOTION : CLOSE_GAP_MOTION;
    });

    await this.wait(DISCARD_MOTION.seconds + (isEnlarged ? ENLARGED_TIME : 0));
    hub.AudioHelper.Self?.playClip(AudioName.desk_chupai);
    this.latestMark.align();
    await this.wait(0.1);
  }

  /** Returns the position just above the desk that is visible at this point of the screen. */
  private aboveDesk(point: Vec2): Vec3 {
    const { from, direction } = this.deskCamera.rayAt(point);
    const distance = (DROP_HEIGHT - from.y) / direction.y;
    return { x: from.x + distance * direction.x, y: DROP_HEIGHT, z: from.z + distance * direction.z };
  }

  /**
   * Returns the tile that the player has drawn last, which is still on the right, if sorting the hand moves it to another
   * place.
   */
  private tileToInsert(): Tile | undefined {
    const sortedTiles = this.data.sortTiles(this.ownSeat);
    const shownX = (tile: Tile) => this.tiles.nodeOf(tile)?.x ?? 0;
    const [tileOnTheRight] = sortedTiles.toSorted((a, b) => shownX(a) - shownX(b));
    const staysOnTheRight = tileOnTheRight === sortedTiles[0];
    return staysOnTheRight ? undefined : tileOnTheRight;
  }

  /** Shows all discards that aren't visible yet. Several players may have discarded at once. */
  async ask_oper_chupai_fksk(): Promise<void> {
    // Nobody can claim any of these discards, so none is marked.
    this.latestMark.clear();

    const motions = new Map<Tile, Motion>();
    for (const [site, { discards }] of this.data.board.seats.entries()) {
      // Tiles that aren't visible yet have no node.
      const newDiscards = discards.filter((tile) => !this.tiles.nodeOf(tile));

      // If a player makes several discards at once, their tiles start one above the other.
      const start = shownDiscardPose(mjTools.site_2_index(site));
      for (const [index, tile] of newDiscards.entries()) {
        const enlargedAt = { ...start, y: start.y + 0.2 * index };
        motions.set(tile, { ...DISCARD_MOTION, dropHeight: 0, enlargedAt });
      }

      // For each player, only the name of the last tile is spoken, because one voice can't name two tiles at once.
      const lastDiscard = newDiscards.at(-1);
      if (lastDiscard) this.announceMove(site, Opt_Enum_MJ.OPT_CHU_PAI, lastDiscard.value);
    }

    this.arrangeTiles((tile) => motions.get(tile) ?? CLOSE_GAP_MOTION);
    await this.wait(DISCARD_MOTION.seconds);
    hub.AudioHelper.Self?.playClip(AudioName.desk_chupai);
    await this.wait(0.5);
  }

  async play_CpgAni(site: Seat, operCode: number, claimed: MessageOf<typeof common.OPT_CHI>['paiArr']): Promise<void> {
    void hub.uiManager.get_loaded_ui('UiGameMain')?.show_oper(mjTools.site_2_index(site), operCode);
    this.announceMove(site, operCode);

    const tilesInHands = new Set(this.data.board.seats.flatMap(handOf));
    const inserted = this.tileToInsert();
    this.arrangeTiles((tile) => {
      if (tilesInHands.has(tile)) return tile === inserted ? INSERT_MOTION : CLOSE_GAP_MOTION;
      return this.playableTiles.has(tile) ? PASS_OVER_MOTION : CLAIM_MOTION;
    });
    this.latestMark.align();
    await this.wait(CLAIM_MOTION.seconds);

    // If the game announces a move in its own way, it also says what kind of move it is. All others are recognized by
    // their sign.
    const sign = signNameOf(operCode);
    const announcement = announcementOf(operCode);
    const isKong = announcement?.isKong ?? KONG_SIGNS.includes(sign);
    const laysTilesAside = announcement?.isAside ?? sign === FLOWER_SIGN;

    hub.AudioHelper.Self?.playClip(isKong ? AudioName.desk_gang : AudioName.desk_daopu);
    if (isKong || laysTilesAside) this.lights.playBuhuaEff(site, claimed[0]?.paiVal);
    await this.wait(0.2);
  }

  async play_HuAni(
    { pSite: winner, paiArr }: MessageOf<typeof common.OPT_HU>,
    sign?: string,
    coverHand?: () => void,
  ): Promise<void> {
    const isSelfDrawn = paiArr[0]?.paiOwner === winner;
    const seat = this.data.board.seats[winner]!;
    const claimedTiles = isSelfDrawn ? [] : [...seat.drawn, ...wonTilesOf(seat)];
    // If another player wins and the hand goes on, the player keeps the tile that they hold.
    const keepsTile = this.data.playsOn && winner !== globalData.mySite;
    if (!keepsTile) this.input.endChoice();

    const view = mjTools.site_2_index(winner);
    const announcementShown = hub.uiManager.get_loaded_ui('UiGameMain')?.show_oper(view, Opt_Enum_MJ.OPT_HU, sign);
    this.announceMove(winner, Opt_Enum_MJ.OPT_HU);

    if (coverHand) await this.coverHandBeforeClaim(winner, coverHand);

    this.addCopiesOfDiscard(claimedTiles);
    // Lightning shows which tiles the player has won with. They are still in their old places.
    const isWonOnDiscard = paiArr.length > 0 && !isSelfDrawn;
    if (coverHand) {
      await this.strikeTiles(wonTilesOf(seat).slice(-paiArr.length));
    } else if (isWonOnDiscard) {
      const { place: discardPlace } = this.latestMark;
      if (discardPlace) this.lights.flashAtPlace(discardPlace);
      await this.wait(FLASH_TIME);
    }

    const slammedTiles = isSelfDrawn ? seat.drawn : [];
    this.arrangeTiles((tile) => {
      if (slammedTiles.includes(tile)) return SLAM_MOTION;
      return claimedTiles.includes(tile) ? PASS_OVER_MOTION : CLAIM_MOTION;
    });
    this.latestMark.align();
    await this.wait(isSelfDrawn ? SLAM_MOTION.seconds : CLAIM_MOTION.seconds);

    if (isSelfDrawn) hub.AudioHelper.Self?.playClip(AudioName.desk_chupai_big);
    this.lights.flashAtTiles(slammedTiles);
    hub.AudioHelper.Self?.playClip(AudioName.hu_bgm);
    // A winner who has laid down their hand first has already been shown for a while.
    await this.wait(coverHand ? 0.3 : 0.6);
    // Further announcements and the payments appear in the same place, so wait until this one has ended.
    await announcementShown;
  }

  async strikeTiles(tiles: readonly Tile[]): Promise<void> {
    this.lights.flashAtTiles(tiles);
    await this.wait(FLASH_TIME);
  }

  /** Shows how a player who has won, but plays on, lays down their hand. */
  private async coverHandBeforeClaim(winner: Seat, coverHand: () => void): Promise<void> {
    // Removes the hints from the player's own tiles at once.
    this.layDown(winner);
    await this.wait(SIGN_TIME);

    coverHand();
    this.layDown(winner);
    await this.wait(LIE_DOWN_MOTION.seconds);
  }

  /**
   * If several players win on the same discard, all but the first one receive a copy of it, which isn't visible yet. It
   * comes from the same place as the discard.
   */
  private addCopiesOfDiscard(claimedTiles: readonly Tile[]): void {
    this.latestMark.storeLatest();
    const { place: discardPlace } = this.latestMark;
    const copies = claimedTiles.filter((tile) => !this.tiles.nodeOf(tile));
    if (discardPlace) for (const copy of copies) this.tiles.add(copy, discardPlace, this.lookOfTile(copy, false));
  }

  /**
   * Lays down all hands when the hand is over. The other hands follow after the winner's and the scores, unless the wins
   * have been shown before.
   */
  async play_Leftpai({ players }: MessageOf<typeof common.OPT_DAOPAI>, showScores: () => void): Promise<void> {
    this.input.endChoice();
    this.deskLight_show(-1);
    this.latestMark.align();

    // The server may end a hand without revealing any tiles.
    const hasRevealedTiles = players.some(({ paiArr }) => paiArr.length > 0);
    if (!hasRevealedTiles) {
      showScores();
      return;
    }

    const { board, huSites: winners, hasShownWins } = this.data;
    const lastWinner = winners.at(-1);
    this.layDownFirst(lastWinner);

    // The camera moves closer to a single winner, unless the win has been shown before. It doesn't move to the player's
    // own hand, because that is large enough.
    const isOwnWin = lastWinner === globalData.ownerSite;
    const isNewWin = winners.length === 1 && !hasShownWins;
    const showsWinnerClosely = isNewWin && !isOwnWin && this.data.movesCameraToWinner;
    if (showsWinnerClosely) this.cameraMover.moveCloserTo(mjTools.site_2_index(lastWinner!));

    await this.wait(SCORES_DELAY);
    showScores();
    await this.wait(OTHERS_DELAY - SCORES_DELAY);

    // The other hands are laid down now, unless that has already happened.
    if (!hasShownWins) hub.AudioHelper.Self?.playClip(AudioName.desk_daopai);
    // On a slow device, the next hand may already have begun.
    if (this.data.board === board) this.arrangeTiles(() => LIE_DOWN_MOTION);
    if (showsWinnerClosely) this.cameraMover.moveBack();

    // After a win, the players get time to look at the hands. If the coins are only paid now, the hands stay visible
    // while that is shown.
    const needsTimeToLook = lastWinner !== undefined && !this.data.paysAfterReveal;
    await this.wait(needsTimeToLook ? 1.9 : 0.7);
  }

  /**
   * Lays down the last winner's hand or, without a winner, the player's own. The other hands follow after a moment. If
   * the wins have been shown before, all hands are laid down at once.
   */
  private layDownFirst(lastWinner: Seat | undefined): void {
    const { board, hasShownWins } = this.data;
    const firstHand = handOf(board.seats[lastWinner ?? globalData.ownerSite]!);

    hub.AudioHelper.Self?.playClip(AudioName.desk_daopai);
    // The other tiles aren't painted yet either, because wild tiles can be recognized by the color of their backs.
    this.arrangeTiles((tile) => (hasShownWins || firstHand.includes(tile) ? LIE_DOWN_MOTION : 'later'));

    if (lastWinner !== undefined && !hasShownWins) void this.play_handeff(lastWinner);
  }

  layDown(site: Seat): void {
    const tiles = new Set(handOf(this.data.board.seats[site]!));
    this.arrangeTiles((tile) => (tiles.has(tile) ? LIE_DOWN_MOTION : 'later'));
  }

  async play_handeff(site: Seat): Promise<void> {
    await this.wait(LIE_DOWN_MOTION.seconds);
    this.lights.playWinLight(site);
  }

  deskLight_show(site: Seat): void {
    const view = mjTools.site_2_index(site);
    // After a reload, this form may still be loading.
    hub.uiManager.getUiFrm('UiGameUser', (form) => form.showHeadLight(view));
    this.deskLeftNum.showTurn(view);
  }

  /** Plays the clip in which the player's voice announces a move or names the discarded tile. */
  private announceMove(site: Seat, operCode: number, discardedValue = 0): void {
    void (globalData.gameSound as MjSoundBase | undefined)?.playOper(site, operCode, discardedValue);
  }

  // ---- the player's choice

  askForTile(options: Option[], answer: (option: Option, tile: Tile) => Promise<void>): void {
    this.input.startChoice({ options, answer });
  }

  endChoice(): void {
    if (this.input.endChoice()) this.showTouch();
  }
}
