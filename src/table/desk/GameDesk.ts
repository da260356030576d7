import { combineStops } from '../../core/events/combineStops.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { settingHelper } from '../../core/records/SettingHelper.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableData } from '../../core/state/openTable.ts';
import { app } from '../../engine/app.ts';
import { Component } from '../../engine/Component.ts';
import type { Stop } from '../../engine/clock.ts';
import type { Ease } from '../../engine/easing.ts';
import { Node } from '../../engine/Node.ts';
import { registerClass } from '../../engine/registry.ts';
import { Camera } from '../../engine/space/Camera.ts';
import { hub } from '../../hub.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { COVERED_FLAG, handOf, isGivenUp, type SeatTiles, type Tile } from '../board/Board.ts';
import type { MjSoundBase } from '../client/MjSoundBase.ts';
import { type HelpedDraw, mjDataBase } from '../client/mjDataBase.ts';
import type { Option } from '../client/offer.ts';
import { mjTools } from '../mjTools.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import type { common } from '../protocol/common.ts';
import type { Seat } from '../protocol/seats.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import { signNameOf } from '../screens/callSigns.ts';
import { showJackpot } from '../shows/jackpot/showJackpot.ts';
import { announcementOf } from '../table.ts';
import { lookOf, secondAdviceOf } from '../tiles/looks.ts';
import { placesOf, shownDiscardPose } from '../tiles/places.ts';
import { type Motion, TilePictures } from '../tiles/TilePictures.ts';
import { Compass } from './Compass.ts';
import type { Desk } from './Desk.ts';
import { DeskCamera } from './DeskCamera.ts';
import { DeskDress } from './DeskDress.ts';
import { HandInput } from './HandInput.ts';
import { ScreenFit } from './ScreenFit.ts';
import { StandingWall } from './StandingWall.ts';
import { TileLights } from './TileLights.ts';

/** How tiles move; times are in seconds. */
const CLOSE_GAP_MOTION: Motion = { seconds: 0.15, delay: 0.12 };
/** A drawn tile passes over the other tiles on its way into the player's hand. */
const INSERT_MOTION: Motion = { seconds: 0.3, height: 0.2 };
const DRAW_MOTION: Motion = { seconds: 0.16, ease: 'cubicOut', from: 0.06 };
/** A tile drawn after a kong falls from high above. */
const AFTER_KONG: HelpedDraw = {
  motion: { seconds: 0.4, ease: 'cubicOut', from: 0.45 },
  sound: AudioName.desk_gangBig,
};
const DISCARD_MOTION: Motion = { seconds: 0.24, ease: 'quadOut', height: 0.25 };
/** How long another player's discard is shown enlarged, in seconds, if the player has chosen that. */
const ENLARGED_TIME = 0.35;
const EXCHANGE_MOTION: Motion = { seconds: 0.9, ease: 'quadInOut', height: 0.35 };
const LOWER_MOTION: Motion = { seconds: 0.5 };
const TURN_MOTION: Motion = { seconds: 0.4, height: 0.3 };
const CLAIM_MOTION: Motion = { seconds: 0.28, ease: 'cubicOut' };
const LIE_DOWN_MOTION = { seconds: 0.3, ease: 'backOut' as Ease };
/** How long the first hand lies open before the others do, in seconds. */
const OTHERS_DELAY = 1.2;
/** Signs that are announced for a kong, and for a kong with the tile drawn after another one. */
const KONG_SIGNS: readonly string[] = ['gang', 'gangshanggang'];
/** Seconds for each group of four tiles that is dealt. */
const DEAL_TIME = 0.07;
/** How a face-down tile looks. */
const FACE_DOWN_LOOK = lookOf({ value: 0, flag: 0 }, null, { isBarred: false, isLit: false });

/** The display of the table: moves the tiles to their places on the board, in the way that each step needs. */
@registerClass('GameDesk')
export class GameDesk extends Component implements Desk {
  tiles!: TilePictures;
  deskLeftNum!: Compass;
  handCamera!: Camera;
  deskCamera!: Camera;
  lights!: TileLights;
  private view!: DeskCamera;
  private dress!: DeskDress;
  private input!: HandInput;
  private readonly wall = new StandingWall();
  private stop: Stop = () => {};

  override onLoad(): void {
    const camera = (name: string) => this.node.child(name)!.component(Camera)!;
    this.tiles = new TilePictures(this.node.add(new Node('tiles')));
    this.deskLeftNum = this.node.child('leftNum')!.component(Compass)!;
    this.handCamera = camera('Hand Camera');
    this.deskCamera = camera('Desk Camera');
    this.view = new DeskCamera(this.node.child('Desk Camera')!);
    this.lights = new TileLights(this);
    this.input = new HandInput(this);
    this.dress = new DeskDress(this.node);
    const clear = () => {
      this.data?.init();
      this.on_init();
    };
    // Clears the table when a new search for players begins, because the next hand may be at another desk.
    this.stop = combineStops(
      this.input.wake(),
      this.dress.wake(),
      eventMananger.AddListener(EventName.gold_re_start_match, clear),
      app.resized.on(() => {
        this.lights.resetMarkedPlace();
        if (this.data) this.align();
      }),
    );
  }

  override onDestroy(): void {
    this.stop();
    this.lights.clear();
  }

  get data(): mjDataBase {
    return tableData(mjDataBase);
  }

  /** The tiles of the player who sits in front. */
  private get ownSeat(): SeatTiles {
    const { seats } = this.data.board;
    return seats[globalData.ownerSite] ?? seats[0]!;
  }

  // ---- display and board

  align(): void {
    this.show(() => null);
    this.lights.pointAtLatest();
  }

  /** Puts every tile in its place. Those for which `motionOf` returns a motion are animated. */
  private show(motionOf: (tile: Tile) => Motion | 'later' | null): void {
    const { data } = this;
    const { board, hand } = data;
    const { ownSeat } = this;
    const ownTiles = new Set(handOf(ownSeat));
    this.node.component(ScreenFit)?.showHand(ownTiles.size);
    const look = (tile: Tile) => {
      const isOwn = ownTiles.has(tile);
      // The server may have sent the value of a face-down tile, and highlighting it would reveal it.
      if (!isOwn && tile.flag === COVERED_FLAG) return FACE_DOWN_LOOK;
      const mark = data.markOf(tile, isOwn);
      const look = lookOf(tile, mark, {
        // Tiles that lie open aren't dimmed, so that they stay readable.
        isBarred: isOwn && tile.facing !== 'up' && (data.isBarred(tile) || isGivenUp(ownSeat, tile)),
        isLit: data.isLit(tile, isOwn),
      });
      const more = isOwn ? secondAdviceOf(mark, tile, hand) : null;
      return { ...look, more, face: data.faceOf(tile) };
    };
    const places = placesOf(board, hand, mjTools.site_2_index, data);
    for (const [tile, place] of this.wall.places) places.set(tile, place);
    this.tiles.align(places, look, motionOf);
    this.lights.showWinFlames([...ownTiles].map((tile) => places.get(tile)!));
    this.deskLeftNum.showTilesLeft(board.wall);
  }

  on_init(): void {
    this.view.reset();
    this.wall.clear();
    this.input.end();
    this.tiles.clear();
    this.lights.clear();
    hub.uiManager.get_loaded_ui('UiGameUser')?.hideflg();
    hub.uiManager.get_loaded_ui('UiGameMain')?.recshow_laizi([]);
    if (!globalData.IsReplaying) showJackpot((form) => form.initLayer());
    this.deskLeftNum.stopTimer();
    this.deskLeftNum.showTurn(-1);
    this.deskLeftNum.showTilesLeft(-1);
  }

  /** The table is always shown from the owner's side, so a change of seat only rearranges the tiles. */
  async setCameraSite(_site: Seat): Promise<void> {
    this.deskLeftNum.showWinds();
    this.align();
  }

  exchange_to_desk(uid: number): void {
    this.dress.showDeskOf(uid);
  }

  playEnterDeskAni(done: () => void): void {
    this.view.enter(this.dress.hasEnterAnimation, done);
  }

  // ---- steps of a hand

  async play_FapaiAni(dealt: MessageOf<typeof common.OPT_FA_PAI>['paiArr']): Promise<void> {
    void hub.uiManager.get_loaded_ui('UiGameMain')?.roll(this.data.currTouzi);
    this.tiles.clear();
    if (this.data.havePaiShan) this.buildWall();
    hub.AudioHelper.Self?.playClip(this.data.havePaiShan ? AudioName.desk_wall : AudioName.desk_begin);
    await this.wait(0.8);
    const dealOrder = new Map<Tile, number>();
    for (const seat of this.data.board.seats) {
      for (const [index, tile] of handOf(seat).entries()) dealOrder.set(tile, Math.floor(index / 4));
    }
    this.show((tile) => ({ ...DRAW_MOTION, delay: (dealOrder.get(tile) ?? 0) * 4 * DEAL_TIME }));
    for (let dealtCount = 0; dealtCount < dealt.length; dealtCount += 16) {
      hub.AudioHelper.Self?.playClip(AudioName.desk_qipai);
      await this.wait(4 * DEAL_TIME);
      this.wall.take(Math.min(16, dealt.length - dealtCount));
      if (this.data.havePaiShan) this.show(() => 'later');
    }
    await this.wait(0.3);
  }

  private buildWall(): void {
    this.wall.build(mjTools.site_2_index(this.data.currZhuangSite), this.data.currTouzi);
    this.tiles.align(this.wall.places, () => FACE_DOWN_LOOK);
  }

  /** Turns up the next tile of the wall. Then the wall disappears, so that the middle is free. */
  async turnUp(value: number): Promise<void> {
    const next = this.wall.turnUp(value);
    if (!next) return;
    this.show((tile) => (tile === next ? TURN_MOTION : 'later'));
    await this.wait(1.5);
    this.wall.clear();
    this.align();
  }

  async play_fanLaiziAni(_turned: MessageOf<typeof common.OPT_FAN_LAIZI>): Promise<void> {
    await hub.uiManager.get_loaded_ui('UiGameMain')?.show_laizi(this.data.board.wild);
    this.show(() => CLOSE_GAP_MOTION);
    await this.wait(0.3);
  }

  async exchange(tiles: ReadonlySet<Tile>): Promise<void> {
    this.input.end();
    const { hand } = this.data;
    // The tiles that the player has received stand out for a moment.
    hand.picks = handOf(this.ownSeat).filter((tile) => tiles.has(tile));
    this.show((tile) => (tiles.has(tile) ? EXCHANGE_MOTION : CLOSE_GAP_MOTION));
    await this.wait(EXCHANGE_MOTION.seconds + 0.3);
    hand.picks = null;
    this.show(() => LOWER_MOTION);
    await this.wait(LOWER_MOTION.seconds);
  }

  async on_oper_qipai({ pSite, showAni }: MessageOf<typeof common.OPT_MO_PAI>): Promise<void> {
    const { drawn } = this.data.board.seats[pSite]!;
    const help = this.data.helpedDraws[showAni] ?? (showAni ? AFTER_KONG : null);
    this.show((tile) => (drawn.includes(tile) ? (help?.motion ?? DRAW_MOTION) : CLOSE_GAP_MOTION));
    if (pSite === globalData.mySite) this.input.clearCurDragpai();
    if (help) hub.AudioHelper.Self?.playClip(help.sound);
    else if (pSite === globalData.ownerSite) hub.AudioHelper.Self?.playClip(AudioName.desk_qipai);
    await this.wait(0.2);
  }

  async ask_oper_chupai({ pSite }: MessageOf<typeof common.OPT_CHU_PAI>): Promise<void> {
    this.lights.storeLatestTile();
    const latest = this.data.board.latest!.tiles;
    const isCovered = latest[0]!.flag === COVERED_FLAG;
    if (!isCovered) this.announceMove(pSite, Opt_Enum_MJ.OPT_CHU_PAI, latest[0]!.value);
    const isEnlarged = settingHelper.chupaifangda && pSite !== globalData.ownerSite && !isCovered;
    const fly = isEnlarged
      ? { ...DISCARD_MOTION, delay: ENLARGED_TIME, shownAt: shownDiscardPose(mjTools.site_2_index(pSite)) }
      : DISCARD_MOTION;
    const drawn = this.ownSeat.hand.at(-1);
    const inserted = drawn !== this.data.sortTiles(this.ownSeat)[0] && drawn;
    this.show((tile) => (latest.includes(tile) ? fly : tile === inserted ? INSERT_MOTION : CLOSE_GAP_MOTION));
    await this.wait(DISCARD_MOTION.seconds + (isEnlarged ? ENLARGED_TIME : 0));
    hub.AudioHelper.Self?.playClip(AudioName.desk_chupai);
    this.lights.pointAtLatest();
    await this.wait(0.1);
  }

  async ask_oper_chupai_fksk(): Promise<void> {
    // None of these discards can be claimed, so none is highlighted.
    this.lights.clear();
    const flights = new Map<Tile, Motion>();
    for (const [site, { discards }] of this.data.board.seats.entries()) {
      const drawn = discards.filter((tile) => !this.tiles.nodeOf(tile));
      const start = shownDiscardPose(mjTools.site_2_index(site));
      // Discards of the same player start one above the other.
      for (const [index, tile] of drawn.entries()) {
        flights.set(tile, { ...DISCARD_MOTION, from: 0, shownAt: { ...start, y: start.y + 0.2 * index } });
      }
      // Only one tile's name is spoken, because nobody names two at once.
      if (drawn.length) this.announceMove(site, Opt_Enum_MJ.OPT_CHU_PAI, drawn.at(-1)!.value);
    }
    this.show((tile) => flights.get(tile) ?? CLOSE_GAP_MOTION);
    await this.wait(DISCARD_MOTION.seconds);
    hub.AudioHelper.Self?.playClip(AudioName.desk_chupai);
    await this.wait(0.5);
  }

  async play_CpgAni(site: Seat, code: number, claimed: MessageOf<typeof common.OPT_CHI>['paiArr']): Promise<void> {
    void hub.uiManager.get_loaded_ui('UiGameMain')?.show_oper(mjTools.site_2_index(site), code);
    this.announceMove(site, code);
    this.show((tile) => (tile.owner === undefined ? CLOSE_GAP_MOTION : CLAIM_MOTION));
    this.lights.pointAtLatest();
    await this.wait(CLAIM_MOTION.seconds);
    const sign = signNameOf(code);
    const isKong = announcementOf(code)?.isKong ?? KONG_SIGNS.includes(sign);
    const isAside = announcementOf(code)?.isAside ?? sign === 'buhua';
    hub.AudioHelper.Self?.playClip(isKong ? AudioName.desk_gang : AudioName.desk_daopu);
    if (isKong || isAside) this.lights.playBuhuaEff(site, claimed[0]?.paiVal);
    await this.wait(0.2);
  }

  async play_HuAni({ pSite, paiArr }: MessageOf<typeof common.OPT_HU>, sign?: string): Promise<void> {
    this.input.end();
    const view = mjTools.site_2_index(pSite);
    const announcement = hub.uiManager.get_loaded_ui('UiGameMain')?.show_oper(view, Opt_Enum_MJ.OPT_HU, sign);
    this.announceMove(pSite, Opt_Enum_MJ.OPT_HU);
    this.show(() => CLAIM_MOTION);
    this.lights.pointAtLatest();
    await this.wait(CLAIM_MOTION.seconds);
    // A winning tile that the player has drawn themselves is slammed down.
    if (paiArr[0]?.paiOwner === pSite) hub.AudioHelper.Self?.playClip(AudioName.desk_chupai_big);
    hub.AudioHelper.Self?.playClip(AudioName.hu_bgm);
    await this.wait(0.6);
    // Further announcements and the payments appear in the same place, so wait until this one has ended.
    await announcement;
  }

  async play_Leftpai(_hands: MessageOf<typeof common.OPT_DAOPAI>, showScores: () => void): Promise<void> {
    this.input.end();
    const { board, huSites, hasShownWins } = this.data;
    const winner = huSites.at(-1);
    // Without a winner, the player's own hand is laid down first.
    const firstHand = handOf(board.seats[winner ?? globalData.ownerSite]!);
    this.deskLight_show(-1);
    this.lights.pointAtLatest();
    hub.AudioHelper.Self?.playClip(AudioName.desk_daopai);
    this.show((tile) => ({ ...LIE_DOWN_MOTION, delay: hasShownWins || firstHand.includes(tile) ? 0 : OTHERS_DELAY }));
    if (winner !== undefined && !hasShownWins) void this.play_handeff(winner);
    // The player's own hand is large enough without the camera moving closer.
    const isLookedAt = huSites.length === 1 && winner !== globalData.ownerSite && !globalData.isAmongFriends();
    if (isLookedAt) this.view.lookAt(mjTools.site_2_index(winner!));
    await this.wait(0.5);
    showScores();
    await this.wait(OTHERS_DELAY - 0.5);
    if (!hasShownWins) hub.AudioHelper.Self?.playClip(AudioName.desk_daopai);
    if (isLookedAt) this.view.back();
    await this.wait(winner === undefined ? 0.7 : 1.9);
  }

  layDown(site: Seat): void {
    const tiles = new Set(handOf(this.data.board.seats[site]!));
    this.show((tile) => (tiles.has(tile) ? LIE_DOWN_MOTION : 'later'));
  }

  async play_handeff(site: Seat): Promise<void> {
    await this.wait(LIE_DOWN_MOTION.seconds);
    this.lights.playWinLight(site);
  }

  deskLight_show(site: Seat): void {
    const view = mjTools.site_2_index(site);
    hub.uiManager.get_loaded_ui('UiGameUser')?.showHeadLight(view);
    this.deskLeftNum.showTurn(view);
  }

  private announceMove(site: Seat, code: number, tile = 0): void {
    void (globalData.gameSound as MjSoundBase | undefined)?.playOper(site, code, tile);
  }

  // ---- the player's choice

  askForTile(options: Option[], answer: (option: Option, tile: Tile) => Promise<void>): void {
    this.input.ask({ options, answer });
  }

  endChoice(): void {
    this.input.end();
  }
}
