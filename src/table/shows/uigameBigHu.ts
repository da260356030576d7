import { D, rowsOf } from '../../core/config/D.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import { OnOffType } from '../../core/config/OnOffType.ts';
import { listen_method } from '../../core/events/EventHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, GmeventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableData } from '../../core/state/openTable.ts';
import type { HandResult } from '../../core/wire/hall/coinRooms.ts';
import { log } from '../../engine/log.ts';
import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { hub } from '../../hub.ts';
import { share_type } from '../../net/share/SharePointType.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { peekWhileHeld } from '../../ui/click/peekWhileHeld.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { fieldsOf } from '../../ui/kit/layout.ts';
import { type BigWin, mjDataBase } from '../client/mjDataBase.ts';
import type { Seat } from '../protocol/seats.ts';
import { showTiles } from '../screens/handTiles.ts';
import { bigHuLayout, scoringItem } from './bigHuLayout.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigameBigHu: uigameBigHu;
  }
}

/** Horizontal position of the "next" button if there is another button next to it. */
const SHIFTED_X = -147.5;
const DEAL_TIME = 0.2;
/** Maximum scale of the tiles of a great hand, and how many of them fit next to each other at scale 1. */
const [MAX_TILE_SCALE, FITTING_TILES] = [1.25, 19];
/** Horizontal position to the left of the screen, from where the items slide in. */
const OUTSIDE_X = -1360;

/** Splits the text about a great hand into its scoring items, such as 自摸. The text may end with a space. */
export const scoringItems = (text: string): string[] => (text.endsWith(' ') ? text.trim() : text).split(' ');

/** Window that celebrates a high-value win of the player. The settlement opens when they continue. */
@window('ui_game_base://uigameBigHu', bigHuLayout)
export class uigameBigHu extends formOf(bigHuLayout) {
  private onContinue: () => void = () => {};
  private result: HandResult | null = null;
  private itemPositions: number[] = [];

  override init(node: Node): void {
    super.init(node);
    this.itemPositions = this.huItems.children.map(({ x }) => x);
    UIEventListener.Get(this.btnNext).Click(() => this.openSettlement());
    UIEventListener.Get(this.btnShare).Click(() => void this.share());
    UIEventListener.Get(this.btnInfo).Click(() => this.showDetails());
    peekWhileHeld(this.btnTouch, this.root);
  }

  setCloseCallback(onContinue: () => void): void {
    this.onContinue = onContinue;
  }

  override reload(win: BigWin, result: HandResult | null = null): void {
    this.result = result;
    this.unscheduleAll();
    this.hideParts();
    this.showHand(win).catch((error) => log.error('great hand', error));
    // Doesn't wait for the hand, because the player needs the buttons even if the hand can't be shown.
    void this.showButtons();
  }

  private hideParts(): void {
    const animatedParts = [this.role, this.bg_ani, this.hunamebgani].map(({ node }) => node);
    const otherParts = [this.inforoot, this.paiarr, this.huname.node, this.huInfoLayer, this.btnNext, this.btnShare];
    for (const part of [...animatedParts, ...otherParts]) part.active = false;
  }

  /** Shows the parts of the hand one after the other. Stops if the window is closed or opened again meanwhile. */
  private async showHand(win: BigWin): Promise<void> {
    await this.wait(0.1);
    this.inforoot.active = true;
    this.showRole();
    this.showLight();

    await this.wait(0.1);
    this.dropName(win.huname);
    this.showTiles();
    this.showItems(scoringItems(win.extra_data));
  }

  /** Shows the buttons after the hand has appeared. */
  private async showButtons(): Promise<void> {
    await this.wait(0.6);
    const canShare = onOffManager.getOnff(OnOffType.hall_share);
    this.btnNext.x = 0;
    growIn(this.btnNext, 0.1);
    if (!canShare) return;

    // The first button makes room for the second.
    await this.wait(0.08);
    this.btnNext.x = SHIFTED_X;
    growIn(this.btnShare, 0.15);
  }

  // ---- parts of the window

  private showRole(): void {
    hub.AudioHelper.Self?.playClip(AudioName.eff_hu_liuguang);
    stopTweens(this.rays);
    tween(this.rays).by(30, { angle: -360 }).forever().start();
    this.role.play('animation', true);
    slideIn(this.role.node, -700, -280);
  }

  /** Shows the light out of which the name of the winning hand appears. */
  private showLight(): void {
    const { hunamebgani: light } = this;
    light.node.active = true;
    void light.playOnce('animation').then(() => {
      light.node.active = false;
    });
  }

  private dropName(name: string): void {
    this.huname.text = name;

    const { node } = this.huname;
    node.active = true;
    stopTweens(node);
    node.setScale(1.6);
    tween(node).to(0.18, { scale: 1 }, { ease: 'cubicOut' }).start();
  }

  private showTiles(): void {
    this.setHandPai(globalData.mySite);
    this.bg_ani.node.active = true;
    this.bg_ani.play('tanchu').playNext('daiji');
    slideIn(this.paiarr, -1334, -75);
  }

  /** Shows the scoring items of the hand, such as 自摸. They slide in one after the other. */
  private showItems(items: string[]): void {
    this.huInfoLayer.active = true;
    this.huInfoLayer.opacity = 0;
    tween(this.huInfoLayer).to(DEAL_TIME, { opacity: 255 }).start();

    for (const [index, itemNode] of this.huItems.children.entries()) {
      itemNode.active = index < items.length;
      const { txt: label, ani: spark } = fieldsOf(itemNode, scoringItem);
      label.text = items[index] ?? '';
      spark.active = false;

      itemNode.x = OUTSIDE_X;
      stopTweens(itemNode);
      tween(itemNode)
        .to(0.16 * index, { x: this.itemPositions[index]! })
        .call(() => spinSpark(spark))
        .start();
    }
  }

  /**
   * Shows a seat's tiles in a row. `wild` contains the values to mark as wild; if it is empty, the wild tiles of the
   * hand are marked.
   */
  setHandPai(site: Seat, wild: number[] = []): void {
    const { board } = tableData(mjDataBase);
    const seat = board.seats[site];
    const markedValues = wild.length > 0 ? wild : board.wild;
    this.tiles.removeChildren();
    if (seat) showTiles(this.tiles, seat, markedValues, { hasWon: true });

    // Kongs make a hand longer, so it is scaled down to fit.
    const tileCount = this.tiles.children.length;
    this.tiles.setScale(Math.min(MAX_TILE_SCALE, FITTING_TILES / tileCount));
  }

  // ---- buttons

  openSettlement(): void {
    this.onContinue();
    this.hide();
  }

  @listen_method([EventName.gold_re_start_match, EventName.gold_match_game, EventName.on_game_desk_init])
  onNextHand(): void {
    if (this.node.active) this.hide();
  }

  private showDetails(): void {
    if (tableData(mjDataBase).currSuanfen302) eventMananger.sendEvent(GmeventName.g_uigameresultshow);
  }

  /** Streamers share the hand with their fans, other players in the usual way. */
  private async share(): Promise<void> {
    const isStreamer = rowsOf(D.fans).some(({ anchor_uid }) => anchor_uid === globalData.myUid);
    const canShareWithFans = isStreamer && !!globalData.currExchangeData;
    const { dahuData: bigWin } = tableData(mjDataBase);
    const { result } = this;
    if (!canShareWithFans || !result || !bigWin) {
      void hub.shareHelper.tryShare(share_type.type_6);
      return;
    }

    this.btnShare.active = false;
    const isShared = await hub.fansClubHelper.anchorShare(bigWin, Number(result.end_time) || 0);
    hub.UiToast.showToast(isShared ? '分享成功' : '分享失败');
  }
}

function slideIn(node: Node, startX: number, x: number): void {
  node.active = true;
  node.x = startX;
  node.opacity = 0;
  stopTweens(node);
  tween(node)
    .play(tween(node).to(0.1, { opacity: 255 }), tween(node).to(DEAL_TIME, { x }, { ease: 'cubicOut' }))
    .start();
}

function growIn(node: Node, seconds: number): void {
  node.active = true;
  stopTweens(node.setScale(0));
  tween(node).to(seconds, { scale: 1 }).start();
}

function spinSpark(spark: Node): void {
  spark.active = true;
  stopTweens(spark);
  tween(spark).by(2, { angle: 180 }).forever().start();
}
