import { kShopMenu } from '../../../core/constants/menus.ts';
import { SCENE_TYPE } from '../../../core/constants/SCENE_TYPE.ts';
import { listen_method } from '../../../core/events/EventHelper.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { notOpenYet } from '../../../core/tools/notOpenYet.ts';
import { claim } from '../../../engine/claim.ts';
import type { Node } from '../../../engine/Node.ts';
import { tween } from '../../../engine/tween.ts';
import { ToggleContainer } from '../../../engine/widgets/ToggleContainer.ts';
import { sizeOf } from '../../../engine/widgets/UITransform.ts';
import { hub } from '../../../hub.ts';
import { ask } from '../../../net/ask.ts';
import { currencyOf, type RoomRow, type RuleRow, roomRow } from '../../../services/rooms/roomRows.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import type { FormOf } from '../../../ui/forms/Forms.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { tabs } from '../../../ui/kit/elements/inputs.ts';
import { badge } from '../../../ui/kit/elements/rewards.ts';
import { make } from '../../../ui/kit/layout.ts';
import { showRules } from '../../school/rules/showRules.ts';
import { backToHall } from './backToHall.ts';
import { lobbyLayout, placeOf, ROOMS } from './layout.ts';
import {
  firstTab,
  isOpenNow,
  isSecondCurrency,
  type LobbyParameters,
  type LobbyTab,
  recommendedRoom,
  tabsOf,
} from './lobbyRules.ts';
import { RoomCard } from './roomCard.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiGoldMain: UiGoldMain;
  }
}

const TAB = [180, 58] as const;
/** The game that begins with a lesson. */
const TAUGHT = 4131;
/** An offer of a higher room remembers this place. */
const PLACE = 'Inhall';

/** The lobby of the coin rooms: a rule at the left, its rooms, and the one that suits the player best. */
@window('ui_gold://UiGoldMain', lobbyLayout)
export class UiGoldMain extends formOf(lobbyLayout) {
  private readonly rooms: RoomCard[] = [];
  private tabs: LobbyTab[] = [];
  private rule: RuleRow | null = null;
  private fastEnterRoom: RoomRow | null = null;
  private isStale = false;
  onHideCallBack: (() => void) | null = null;

  override init(node: Node): void {
    super.init(node);
    const clicks: [Node, () => void][] = [
      [this.btnFastEnter, () => this.fastEnter()],
      [this.btn_shop, () => void this.exchange()],
      [this.btn_freecoin, () => void showForm('uiActBtnCollectNew', {})],
      [this.btn_rule, () => showRules(this.rule?.gameid ?? 0)],
      [this.btn_img, () => hub.uiManager.getUiFrm('uijackpotrule', (form) => form.show(false))],
      [this.btn_back, () => backToHall(this)],
    ];
    for (const [button, act] of clicks) UIEventListener.Get(button, true).Click(act);
  }

  override reload(parameters: LobbyParameters = {}): void {
    eventMananger.sendEvent(EventName.on_dealabtable);
    globalData.enterGoldMainParms = parameters;
    this.left.active = String(parameters.left_active ?? true) === 'true';
    this.roomScrollView.node.x = this.left.active ? 110 : 0;
    this.tabs = tabsOf(parameters, hub.deskManager.last_roomid);
    this.showTabs(firstTab(this.tabs, parameters));
    this.slideIn();
    void hub.activityManager.checkStaticActive(35).catch(() => {});
  }

  // ---- rules

  private showTabs(chosen: number): void {
    const content = this.gameScrollView.content!;
    content.removeChildren();
    const names = this.tabs.map(({ rule }) => rule.rulename);
    const height = names.length * (TAB[1] + 10);
    const column = make(tabs(names, { upright: true, tab: TAB, chosen, at: [0, -height / 2] }), 'tabs', content);
    for (const [at, { mark }] of this.tabs.entries()) {
      if (mark) make(badge(mark, mark === '新' ? 'jade' : 'red', { at: [64, 24] }), 'mark', column.children[at]!);
    }
    column.component(ToggleContainer)!.chosen.on((_, at) => this.choose(at));
    sizeOf(content).height = Math.max(height, sizeOf(content.parent!).height);
    this.choose(chosen);
  }

  private choose(at: number): void {
    const tab = this.tabs[at];
    this.rule = tab?.rule ?? null;
    this.lb_title.text = tab?.rule.rulename ?? '';
    Object.assign(globalData, { selectedGameID: tab?.rule.gameid ?? 0, selectedRuleID: tab?.rule.ruleid ?? 0 });
    this.initRoomList();
  }

  // ---- rooms

  private initRoomList(): void {
    this.isStale = false;
    const { rule } = this;
    const rows = rule?.roomid.flatMap((id) => roomRow(id) ?? []) ?? [];
    const content = this.roomScrollView.content!;
    while (this.rooms.length < rows.length) this.rooms.push(this.addCard(content));
    const suited = rule ? recommendedRoom(rule) : 0;
    for (const [at, card] of this.rooms.entries()) {
      const row = rows[at];
      if (!row) {
        card.hide();
        continue;
      }
      card.setData(row);
      card.setSelect(row.roomid === suited);
      card.node.setPosition(...placeOf(at, rows.length));
    }
    sizeOf(content).height = Math.max(ROOMS.size[1], Math.ceil(rows.length / ROOMS.columns) * ROOMS.step[1] + 20);
    const first = roomRow(suited);
    this.fastEnterRoom = first ?? null;
    this.changci.text = first ? `${first.rulename ?? ''} ${first.roomname ?? ''}` : '';
    this.empty.node.active = !rows.length;
    const isSecond = !!first && isSecondCurrency(first);
    this.purse.child('suibei')!.active = this.btn_shop.active = isSecond;
    this.purse.child('gold')!.active = !isSecond;
    globalData.selectedLevel = rows.findIndex(({ roomid }) => roomid === suited);
    const ids = rows.map(({ roomid }) => roomid);
    void this.countPlayers(ids);
    void this.markJackpots(ids);
  }

  private async exchange(): Promise<void> {
    const shop = (await showForm('uiShoppingMallEx', kShopMenu.SUIBEI)) as FormOf<'uiShoppingMallEx'> | null;
    shop?.showSecondaryCurrencyMenus();
  }

  private addCard(parent: Node): RoomCard {
    const card = new RoomCard(parent);
    UIEventListener.Get(card.node, true).Click(() => card.row && void this.press(card.row, card.isSelected));
    return card;
  }

  private async countPlayers(ids: number[]): Promise<void> {
    if (!ids.length) return;
    const reply = await hub.deskService.getGoldPlayers(ids);
    if (reply?.ret !== 1) return;
    const counts = new Map(ids.map((id, at) => [id, reply.player_count[at]]));
    for (const card of this.rooms) if (card.row) card.setPlayerCount(counts.get(card.row.roomid));
  }

  private async markJackpots(ids: number[]): Promise<void> {
    const still = claim(this.roomScrollView);
    const found = ids.length ? await hub.deskManager.checkBlessingBigReward(SCENE_TYPE.TYPE_17, ids) : null;
    const pools = new Map(found?.room_list?.map((pool) => [pool.room_id, pool]));
    if (!still()) return;
    this.btn_img.active = !!pools.size;
    for (const card of this.rooms) if (card.row) card.showPool(pools.get(card.row.roomid) ?? null);
  }

  // ---- to a table

  /** Who has never played this game learns it first. */
  private async press(row: RoomRow, isSuited: boolean): Promise<void> {
    const still = this.opening();
    const isNew = this.rule?.gameid === TAUGHT && (await hub.deskManager.checkGameCount(TAUGHT));
    if (!still()) return;
    if (isNew) hub.deskManager.enterLesson();
    else this.enter(row, isSuited);
  }

  private enter(row: RoomRow, isSuited: boolean): void {
    const go = (room: number) => void hub.deskManager.checkAndEnterGameByRoomId(room);
    if (!isOpenNow(row)) {
      const [from, to] = row.Opentime!;
      ask({ message: `本房间限时开启，每天${from}:00-${to}:00可进入`, ok: '确定' }, () => {});
      return;
    }
    const stay = () => go(row.roomid);
    if (isSuited && hub.deskManager.checkSession(row.playId, row.roomid, PLACE, go, stay)) return;
    const { balance, name } = currencyOf(row.roomid);
    if (row.maxcoins === -1 || balance <= row.maxcoins) {
      stay();
      return;
    }
    const message = `您的${name}数已超过本房间上限\n请前往更高等级的房间游戏`;
    ask({ message, ok: '前往', cancel: '取消' }, () => go(hub.deskManager.getFastEnterRoomIdByRuleId(row.playId)));
  }

  private fastEnter(): void {
    if (this.fastEnterRoom) void hub.deskManager.checkAndEnterGameByRoomId(this.fastEnterRoom.roomid);
    else notOpenYet();
  }

  override onPlayHideEnd(): void {
    this.onHideCallBack?.();
    this.onHideCallBack = null;
  }

  private slideIn(): void {
    const rooms = this.roomScrollView.node;
    const { x } = rooms;
    rooms.x = 1000;
    tween(rooms).to(0.2, { x }, { ease: 'quadOut' }).start();
  }

  /** A purchase brings several pushes: the list is laid out once for all of them. */
  @listen_method([EventName.on_bag_itemChange, EventName.on_user_change])
  onBalance(): void {
    if (!this.node.active || this.isStale || !this.rule) return;
    this.isStale = true;
    this.scheduleOnce(() => this.initRoomList(), 0);
  }
}
