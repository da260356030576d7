import { D } from '../../core/config/D.ts';
import { BATTLE_ROOM_GAME, GameScence } from '../../core/constants/GameScence.ts';
import { kBackpackMenu } from '../../core/constants/menus.ts';
import { listen_method } from '../../core/events/EventHelper.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { LobbyParameters } from '../../core/state/tableRecords.ts';
import { app } from '../../engine/app.ts';
import type { Node } from '../../engine/Node.ts';
import { tween } from '../../engine/tween.ts';
import { slideIn } from '../../hall/main/edges.ts';
import { backToHall } from '../../hall/rooms/coin/backToHall.ts';
import { cardPosition } from '../../hall/rooms/coin/cardPlaces.ts';
import { RoomCard } from '../../hall/rooms/coin/roomCard.ts';
import { showRules } from '../../hall/school/rules/showRules.ts';
import { hub } from '../../hub.ts';
import { showQuestion } from '../../net/questions.ts';
import type { BattleRoom } from '../../services/rooms/otherEntries.ts';
import type { RoomRow } from '../../services/rooms/roomRows.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { showAndSetUp } from '../../ui/forms/showForm.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { BattleRoomConfig, isBalanceAllowed } from '../model/BattleRoomConfig.ts';
import { BattleUtils } from '../model/BattleUtils.ts';
import { GameModel } from '../model/GameModel.ts';
import { E_ITEM_TYPE } from '../model/itemConfig.ts';
import { battleConnection, type ConnectionOwner } from '../net/BattleConnection.ts';
import type { BattleContent, BattleMessageName } from '../net/schema.ts';
import { handleOfferMessage } from '../offers/handleOfferMessage.ts';
import type { CoinSeeker } from '../offers/offerCoins.ts';
import { battleLobby, ROOM_LIST_X } from './layout.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    UiGoldMain_other: UiGoldMain_other;
  }
}

const { numToTxtForM } = BattleUtils;
/** The x position from which the room list slides in. */
const HIDDEN_LIST_X = 1000;
const ownBalance = () => hub.userBagManager.getMySongJingCount();

/** Describes which balances are allowed in a room. */
function balanceRangeText({ need_min, need_max }: BattleRoom): string {
  const lowest = numToTxtForM(need_min);
  return need_max ? `${lowest}-${numToTxtForM(need_max)}` : `${lowest}以上`;
}

/** The highest room that the player can enter. */
const recommendedRoom = (): BattleRoom | undefined =>
  BattleRoomConfig.battleRoomInfo.findLast((room) => isBalanceAllowed(room, ownBalance()));

/**
 * The lobby of the battle rooms. While it is open, it stays connected to the battle rooms' own server, which sends the
 * offers of coins and cards.
 */
@window('battle_lobby://UiGoldMain_other', battleLobby)
export class UiGoldMain_other extends formOf(battleLobby) implements ConnectionOwner, CoinSeeker {
  private readonly rooms: RoomCard[] = [];
  private roomIndex = 0;
  isReliefOffered = false;

  override init(node: Node): void {
    super.init(node);

    const { battleData } = GameModel;
    UIEventListener.Get(this.btnFastEnter).Click(() => this.fastEnter());
    UIEventListener.Get(this.btn372).Click(() => void battleData.openOffer('artifact_card'));
    UIEventListener.Get(this.btn408).Click(() => this.requestBlessings());
    UIEventListener.Get(this.btnBackpack).Click(() => this.openBag());
    UIEventListener.Get(this.btn_rule).Click(() => showRules(BATTLE_ROOM_GAME), AudioName.btnclose);
    UIEventListener.Get(this.btn_back).Click(() => backToHall(this), AudioName.btnclose);
    for (const [cardIndex, room] of BattleRoomConfig.battleRoomInfo.entries()) this.addRoom(room, cardIndex);

    this.stopOnDestroy(() => {
      // The table of a battle room takes over the connection.
      const isTableOpening = app.requestedScene === GameScence[BATTLE_ROOM_GAME];
      if (!isTableOpening) battleConnection.detach(this);
    });
  }

  /** Requests the offer of cards, starting with those that reduce losses. */
  private requestBlessings(): void {
    GameModel.role.itemType = E_ITEM_TYPE.JIAN_MIAN;
    void GameModel.battleData.openOffer('ad_blessing');
  }

  /** If `parameters` are given, players return to this lobby when they leave a table. */
  override reload(parameters?: LobbyParameters): void {
    globalData.returnToLobby(parameters ? { ...parameters, game_id: BATTLE_ROOM_GAME } : null);
    this.lb_title.text = this.desc.text = D.gameInfo[BATTLE_ROOM_GAME]?.name ?? '金币场 —— ';
    this.showRecommendation();

    slideIn([
      { group: this.top, fromY: 300 },
      { group: this.left, fromX: -300 },
    ]);
    const roomList = this.roomScrollView.node;
    roomList.x = HIDDEN_LIST_X;
    tween(roomList).to(0.2, { x: ROOM_LIST_X }, { ease: 'quadOut' }).start();
    battleConnection.attach(this);
  }

  override onPlayHideEnd(): void {
    battleConnection.detach(this);
  }

  // ---- rooms

  private addRoom(room: BattleRoom, cardIndex: number): void {
    const card = new RoomCard(this.roomScrollView.content!);
    card.setData({ roomid: room.id, roomname: room.name, roomlve: room.id } as RoomRow, {
      stake: `底分 ${numToTxtForM(room.base_score)}`,
      sign: 'art://item-pine-crystals',
      range: balanceRangeText(room),
    });

    card.node.setPosition(...cardPosition(cardIndex, BattleRoomConfig.battleRoomInfo.length));
    UIEventListener.Get(card.node).Click(() => this.enter(room), AudioName.btnclose);
    this.rooms.push(card);
  }

  /** Marks the recommended room. */
  @listen_method([EventName.on_bag_itemChange, EventName.on_change_songjing])
  showRecommendation(): void {
    const recommended = recommendedRoom();
    for (const card of this.rooms) card.setSelect(card.row?.roomid === recommended?.id);
    this.changci.text = recommended?.name ?? '';
  }

  /** Enters a room if the player's balance is allowed there. Otherwise, offers coins or a higher room. */
  private enter(room: BattleRoom): void {
    const balance = ownBalance();
    if (isBalanceAllowed(room, balance)) {
      hub.deskManager.enter_bgbjgGame(room);
      return;
    }

    if (balance < room.need_min) {
      this.requestCoinOffer(room);
      return;
    }

    const message = '您的松晶数已超过本房间上限\n请前往更高等级的房间游戏';
    showQuestion({ message, ok: '前往', cancel: '取消' }, () => this.fastEnter());
  }

  private requestCoinOffer(room: BattleRoom): void {
    this.setRoomIndex(room.id - 1);
    // Relief, a free gift of coins, is only offered to players who have too few for any room.
    this.setIsShowSubsidy(!recommendedRoom());
    void GameModel.battleData.openOffer('recommended_recharge');
  }

  /** Enters the highest room that the player's balance allows. */
  private fastEnter(): void {
    const recommended = recommendedRoom();
    if (recommended) this.enter(recommended);
    else hub.UiToast.showToast('沒有找到合适的场次！');
  }

  private openBag(): void {
    showAndSetUp('uiBackpack', (bag) => bag.showAndHideByMenu([kBackpackMenu.ZV_PROP]), kBackpackMenu.ZV_PROP);
  }

  // ---- coins for a room

  setRoomIndex(index: number): void {
    this.roomIndex = index;
  }

  setIsShowSubsidy(isOffered: boolean): void {
    this.isReliefOffered = isOffered;
  }

  get room(): number {
    return this.roomIndex + 1;
  }

  /** Enters a room once the player has closed the popup that shows the relief. */
  onReliefReceived(): void {
    hub.userManager.showNextFun(() => this.fastEnter());
  }

  // ---- the connection

  onSignedIn(): void {
    GameModel.role.sendObtainMyMsg();
  }

  onDisconnected(): void {}

  onRejected(explanation: string): void {
    hub.UiToast.showToast(explanation);
  }

  onMessage<Name extends BattleMessageName>(name: Name, message: BattleContent<Name>): void {
    handleOfferMessage(name, message, this);
  }

  @listen_method(EventName.on_tcp_login_success)
  on_tcp_login_success(): void {
    const isOpen = this.node.active || this.isCovered;
    if (isOpen) battleConnection.attach(this);
  }
}
