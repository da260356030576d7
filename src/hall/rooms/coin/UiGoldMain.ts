import { currencyOfType } from '../../../core/config/currencies.ts';
import { D } from '../../../core/config/D.ts';
import { kShopMenu } from '../../../core/constants/menus.ts';
import { SCENE_TYPE } from '../../../core/constants/SCENE_TYPE.ts';
import { listen_method } from '../../../core/events/EventHelper.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { isPopupDue, markPopupShown } from '../../../core/records/popupsShown.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import type { LobbyParameters } from '../../../core/state/tableRecords.ts';
import { successOrNull } from '../../../core/tools/replies.ts';
import { showNotOpenYet } from '../../../core/tools/showNotOpenYet.ts';
import { withWaitingOverlay } from '../../../core/tools/withWaitingOverlay.ts';
import type { Node } from '../../../engine/Node.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { hub } from '../../../hub.ts';
import { COINS } from '../../../services/player/items.ts';
import { itemCountText } from '../../../services/player/me.ts';
import { POPUPS_FINISHED } from '../../../services/player/PopupQueue.ts';
import type { UserChange } from '../../../services/player/UserData.ts';
import { type RoomRow, type RuleRow, roomRow } from '../../../services/rooms/roomRows.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import type { FormOf } from '../../../ui/forms/Forms.ts';
import { openForm, showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { iconOf } from '../../../ui/kit/elements/basic.ts';
import { setNumber } from '../../../ui/kit/elements/rewards.ts';
import type { Tab } from '../../../ui/kit/elements/tabList.ts';
import { slideIn } from '../../main/edges.ts';
import { showClickRule, showFirstRule } from '../../school/rules/rulesOnce.ts';
import { showRules } from '../../school/rules/showRules.ts';
import { backToHall } from './backToHall.ts';
import { type CardPlace, cardPlaces, heightOfCards } from './cardPlaces.ts';
import { enterRoom } from './enterRoom.ts';
import { type Grant, loadGrant } from './grantedRules.ts';
import { lobbyLayout } from './layout.ts';
import { firstTabIndex, type LobbyTab, lobbyTabs, recommendedRoomId, TabMark } from './lobbyRules.ts';
import { RoomCard } from './roomCard.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiGoldMain: UiGoldMain;
  }
}

/** The game that starts with a lesson for new players. */
const LESSON_GAME = 4131;
/** Id of the red dot for free coins. */
const FREE_COINS_DOT = 29;

/**
 * The lobby of the coin rooms. It shows the rooms of the selected rule set, and has a button for a quick start into the
 * most suitable one.
 */
@window('ui_gold://UiGoldMain', lobbyLayout)
export class UiGoldMain extends formOf(lobbyLayout) {
  private rooms: RoomCard[] = [];
  private tabs: LobbyTab[] = [];
  private rule: RuleRow | null = null;
  private fastEnterRoom: RoomRow | null = null;
  private grant: Grant | null = null;
  /** Id of the card that doubles the coins won in a hand, if this lobby's rooms accept one; otherwise 0. */
  private doublingCard = 0;
  /** Resolves once `grant`, the gift for trying certain rule sets, has been loaded. */
  private grantRequest: Promise<void> = Promise.resolve();
  private isRefreshPending = false;
  onHideCallBack: (() => void) | null = null;

  override init(node: Node): void {
    super.init(node);

    UIEventListener.Get(this.btnFastEnter).Click(() => void this.fastEnter());
    UIEventListener.Get(this.btn_shop).Click(() => void this.openCurrencyShop());
    UIEventListener.Get(this.cards).Click(
      () => showForm('uiShoppingMallEx', kShopMenu.PROP, this.doublingCard),
      AudioName.btnclose,
    );
    UIEventListener.Get(this.btn_freecoin).Click(() => showForm('uiActBtnCollectNew'));
    UIEventListener.Get(this.btn_rule).Click(() => showRules(this.rule?.gameid ?? 0), AudioName.btnclose);
    UIEventListener.Get(this.btn_img).Click(() => {
      showForm('uijackpotrule', false);
    });
    UIEventListener.Get(this.btn_back).Click(() => backToHall(this), AudioName.btnclose);
    UIEventListener.Get(this.btn_popClose).Click(() => this.closePicture());

    this.games.chosen.on(({ id }) => this.showRuleSet(id));
    hub.redPointHelper.setRedPointNode(FREE_COINS_DOT, this.freecoin_redPoint);
  }

  override reload(parameters: LobbyParameters = {}): void {
    // Rooms can differ between the groups of an A/B test, so apply the player's groups before showing any rooms.
    eventMananger.sendEvent(EventName.on_dealabtable);
    globalData.returnToLobby(parameters);

    const hasTabs = String(parameters.left_active) === 'true';
    this.left.active = hasTabs;

    this.popui.active = false;
    this.loadOffers();
    this.showTabs(parameters);
    slideIn([
      { group: this.top, fromY: 300 },
      { group: this.left, fromX: -300 },
    ]);
  }

  /** Shows a tab for each rule set, and the rooms of the first one to select. */
  private showTabs(parameters: LobbyParameters): void {
    this.tabs = lobbyTabs(parameters, hub.deskManager.last_roomid);
    this.games.show(this.tabViews);
    const firstTab = this.tabs[firstTabIndex(this.tabs, parameters)];
    if (firstTab) this.games.choose(firstTab.rule.ruleid);
    else this.showRuleSet(0);
  }

  /** Loads everything again, because the lobby has no data if it was opened while the connection was lost. */
  override renew(): void {
    this.refreshRooms();
    this.loadOffers();
  }

  private loadOffers(): void {
    this.grantRequest = this.updateGrant({ fetchAgain: true });
    void hub.activityManager.checkSpecialRedPoint();
    void hub.activityManager.checkStaticActive(SCENE_TYPE.COIN_LOBBY).catch(() => {});
  }

  /** Updates the red dot for free coins after the player has closed an activity that gives some. */
  @listen_method(EventName.refresh_freeact_btnstate)
  onFreeCoinsClosed(): void {
    if (this.node.active) void hub.activityManager.checkSpecialRedPoint();
  }

  // ---- rule sets

  private get tabViews(): Tab[] {
    return this.tabs.map((tab) => this.tabViewOf(tab));
  }

  /** Returns a tab with a ribbon for the gift or, if there is none for this rule set, for the tab's own mark. */
  private tabViewOf({ rule, mark }: LobbyTab): Tab {
    const { ruleid: id, rulename: name = '' } = rule;
    if (this.grant?.rules.includes(id)) return { id, name, flag: [this.grant.words, 'gold'] };
    if (!mark) return { id, name };
    return { id, name, flag: [mark, mark === TabMark.NEW ? 'jade' : 'red'] };
  }

  @listen_method(POPUPS_FINISHED)
  onRewardsShown(): void {
    if (this.node.active) void this.updateGrant({ fetchAgain: false });
  }

  private async updateGrant(options: { fetchAgain: boolean }): Promise<void> {
    const isCurrent = this.trackOpening();
    this.grant = await loadGrant(options);
    if (isCurrent()) this.games.updateTabs(this.tabViews);
  }

  /** Shows the rooms of a rule set, or an empty list if the lobby doesn't have it. */
  private showRuleSet(ruleId: number): void {
    const rule = this.tabs.find((tab) => tab.rule.ruleid === ruleId)?.rule ?? null;
    this.rule = rule;
    this.lb_title.text = rule?.rulename ?? '';
    globalData.store({ selectedGameID: rule?.gameid ?? 0, selectedRuleID: rule?.ruleid ?? 0 });
    this.initRoomList();
    this.slideRoomsIn();
    if (rule) void this.introduceGame(rule);
  }

  // ---- introducing a game on the first visit

  /**
   * Shows the picture that introduces a game, until the player has closed it once. Then shows the game's rules, also
   * only once. If there is an offer for players of this rule set, it appears before the rules.
   */
  private async introduceGame(rule: RuleRow): Promise<void> {
    const isCurrent = this.trackOpening('introduction');

    // When the player closes the picture, `closePicture` calls this method again.
    const isPictureShown = this.showDuePicture(rule);
    if (isPictureShown) return;

    // If another window covers the lobby by now, the rules are shown on the next visit.
    const mayShowRules = () => isCurrent() && this.node.active;

    await this.grantRequest;
    if (!mayShowRules()) return;

    const hasGift = this.grant?.rules.includes(rule.ruleid);
    if (hasGift) {
      // If an offer appears, `onOffersClosed` shows the rules after it.
      const isOfferShown = await hub.activityManager.checkActiveShow(SCENE_TYPE.COIN_LOBBY_OPENED);
      if (isOfferShown || !mayShowRules()) return;
    }

    showFirstRule(rule.gameid);
  }

  /** Shows the picture that introduces a game. Returns false if it has none or the player has closed it before. */
  private showDuePicture({ newimg, gameid }: RuleRow): boolean {
    const dueImage = isPopupDue('goldPopUi', gameid) ? newimg : null;
    this.popui.active = !!dueImage;
    if (!dueImage) return false;

    this.pop.picture = null;
    void hub.util_ui.setStatic(this.pop, { url: dueImage });
    return true;
  }

  private closePicture(): void {
    if (!this.rule) return;
    markPopupShown('goldPopUi', this.rule.gameid);
    void this.introduceGame(this.rule);
  }

  @listen_method([EventName.on_act_scene_all_close, EventName.on_act_scene_buy])
  onOffersClosed({ scene_id }: { scene_id: number }): void {
    if (scene_id === SCENE_TYPE.COIN_LOBBY_OPENED && this.node.active && this.rule) showFirstRule(this.rule.gameid);
  }

  // ---- rooms

  /** Shows the rooms of the current rule set, and everything on the screen that depends on them. */
  private initRoomList(): void {
    this.isRefreshPending = false;

    const { rule } = this;
    const rows = rule?.roomid.flatMap((id) => roomRow(id) ?? []) ?? [];
    const recommendedId = rule ? recommendedRoomId(rule) : 0;

    this.showCards(cardPlaces(rows), recommendedId);
    this.empty.node.active = !rows.length;
    this.showFastEnterRoom(roomRow(recommendedId) ?? null);
    this.showDoublingCards(rows);
    globalData.store({ selectedLevel: rows.findIndex(({ roomid }) => roomid === recommendedId) });

    // The rest is loaded from the server, and appears later.
    const roomIds = rows.map(({ roomid }) => roomid);
    void this.showPlayerCounts(roomIds);
    void this.showJackpots(roomIds);

    const parameters = { current_play_id: `${rule?.ruleid ?? 0}` };
    void hub.activityManager.checkStaticActive(SCENE_TYPE.RULE_SET_LOBBY, parameters).catch(() => {});
  }

  /** Names the room on the quick-start button, and shows the player's balance in the currency of that room. */
  private showFastEnterRoom(room: RoomRow | null): void {
    this.fastEnterRoom = room;
    this.changci.text = room ? `${room.rulename ?? ''} ${room.roomname ?? ''}` : '';

    const { item, key, shopPage } = currencyOfType(room?.ruletype);
    for (const counter of this.purse.children) counter.active = counter.name === key;
    this.btn_shop.active = item !== COINS && !!shopPage;
  }

  /** If the list still contains the same rooms, their cards stay, with everything already loaded for them. */
  private showCards(places: CardPlace[], recommendedId: number): void {
    const newIds = places.map(({ row }) => row.roomid);
    const shownIds = this.rooms.map(({ row }) => row?.roomid);
    const hasSameRooms = newIds.join() === shownIds.join();

    if (!hasSameRooms) {
      // The new rooms may have no jackpot.
      this.btn_img.active = false;

      const content = this.roomScrollView.content!;
      content.removeChildren();
      this.rooms = places.map((place) => this.addCard(content, place));
      transformOf(content).height = heightOfCards(places);
      this.roomScrollView.scrollTo({ y: 0 });
    }

    for (const card of this.rooms) card.setSelect(card.row?.roomid === recommendedId);
  }

  /** Shows how many cards the player has that double the coins won in a hand, if one of the rooms accepts them. */
  private showDoublingCards(rows: readonly RoomRow[]): void {
    // The first entry of `itemuse` is the card that a room accepts.
    const acceptedCards = rows.map(({ itemuse }) => itemuse?.[0] ?? 0);
    const itemId = acceptedCards.find((id) => id > 0) ?? 0;
    this.doublingCard = itemId;

    const item = D.itemList[itemId];
    this.cards.active = !!item;
    if (!item) return;

    setNumber(this.cards, itemCountText(itemId));
    const icon = iconOf(this.cards);
    void hub.util_ui.setStatic(icon, { url: item.itemIcon });
  }

  /** Opens the part of the shop that sells the currency of the rooms, if they aren't played for coins. */
  private async openCurrencyShop(): Promise<void> {
    const { shopPage } = currencyOfType(this.fastEnterRoom?.ruletype);
    const shop = (await openForm('uiShoppingMallEx', shopPage)) as FormOf<'uiShoppingMallEx'> | null;
    shop?.showSecondaryCurrencyMenus();
  }

  private addCard(parent: Node, { row, shape, at }: CardPlace): RoomCard {
    const card = new RoomCard(parent, shape);
    card.setData(row);
    card.node.setPosition(...at);
    UIEventListener.Get(card.node).Click(() => {
      if (card.row) void this.tapCard(card.row, card.isSelected);
    }, AudioName.btnclose);
    return card;
  }

  private async showPlayerCounts(roomIds: number[]): Promise<void> {
    if (!roomIds.length) return;
    const response = successOrNull(await hub.deskService.getGoldPlayers(roomIds));
    if (!response) return;

    // The response lists the numbers in the order of the requested rooms.
    const counts = new Map(roomIds.map((id, index) => [id, response.player_count[index]]));
    for (const card of this.rooms) {
      if (card.row) card.setPlayerCount(counts.get(card.row.roomid));
    }
  }

  /** Marks the rooms that have a jackpot, and shows a button for the jackpot's rules if there are any. */
  private async showJackpots(roomIds: number[]): Promise<void> {
    const isCurrent = this.trackOpening('jackpots');
    const response = roomIds.length
      ? await hub.deskManager.checkBlessingBigReward(SCENE_TYPE.RULE_SET_LOBBY, roomIds)
      : null;
    if (!isCurrent()) return;

    const jackpots = response?.room_list ?? [];
    this.btn_img.active = jackpots.length > 0;
    for (const card of this.rooms) {
      if (!card.row) continue;
      const { roomid } = card.row;
      const jackpot = jackpots.findLast(({ room_id }) => room_id === roomid) ?? null;
      card.showPool(jackpot);
    }
  }

  // ---- entering a table

  private async tapCard(row: RoomRow, isRecommended: boolean): Promise<void> {
    if (await this.redirectToLesson()) return;
    const isRuleShown = showClickRule(row.gameid);
    if (!isRuleShown) enterRoom(row, isRecommended);
  }

  /**
   * Sends players who have never played `LESSON_GAME` to its lesson first. Returns true if no room should be entered
   * now, because of the lesson or because the player has closed the lobby.
   */
  private async redirectToLesson(): Promise<boolean> {
    if (this.rule?.gameid !== LESSON_GAME) return false;

    const isCurrent = this.trackOpening();
    const needsLesson = await withWaitingOverlay(hub.deskManager.checkGameCount(LESSON_GAME));
    if (!isCurrent()) return true;

    if (needsLesson) hub.deskManager.enterLesson();
    return needsLesson;
  }

  private async fastEnter(): Promise<void> {
    if (await this.redirectToLesson()) return;
    if (this.fastEnterRoom) void hub.deskManager.checkAndEnterGameByRoomId(this.fastEnterRoom.roomid);
    else showNotOpenYet();
  }

  override onPlayHideEnd(): void {
    this.onHideCallBack?.();
    this.onHideCallBack = null;
  }

  private slideRoomsIn(): void {
    const rooms = this.roomScrollView.node;
    stopTweens(rooms);
    rooms.x = 1000;
    // Without the tabs on the left, the rooms are in the center.
    const x = this.left.active ? 110 : 0;
    tween(rooms).to(0.2, { x }, { ease: 'quadOut' }).start();
  }

  /** Updates the rooms, because a changed balance may make other ones available. */
  @listen_method(EventName.on_user_change)
  on_user_change({ uid, prop }: UserChange): void {
    if (uid === globalData.myUid && prop === 'gold_bean') this.refreshRooms();
  }

  /** Updates the rooms. A purchase causes several push messages, so the list is only updated once for all of them. */
  @listen_method(EventName.on_bag_itemChange)
  refreshRooms(): void {
    if (!this.node.active || this.isRefreshPending || !this.rule) return;
    this.isRefreshPending = true;
    this.scheduleOnce(() => this.initRoomList(), 0);
  }
}
