import { D } from '../../core/config/D.ts';
import { BATTLE_ROOM_GAME } from '../../core/constants/GameScence.ts';
import { kBackpackMenu } from '../../core/constants/menus.ts';
import { listen_method } from '../../core/events/EventHelper.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { LobbyParameters } from '../../core/state/tableRecords.ts';
import type { Node } from '../../engine/Node.ts';
import { tween } from '../../engine/tween.ts';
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
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { BattleRoomConfig, isBalanceAllowed } from '../model/BattleRoomConfig.ts';
import { BattleUtils } from '../model/BattleUtils.ts';
import { GameModel } from '../model/GameModel.ts';
import { E_ITEM_TYPE } from '../model/itemConfig.ts';
import { battleConnection, type ConnectionOwner } from '../net/BattleConnection.ts';
import type { BattleMessageName } from '../net/schema.ts';
import { handleOfferMessage } from '../offers/handleOfferMessage.ts';
import type { CoinSeeker } from '../offers/offerCoins.ts';
import { battleLobby, ROOM_LIST_X } from './layout.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    UiGoldMain_other: UiGoldMain_other;
  }
}

const { numToTxtForM } = BattleUtils;
const ownBalance = () => hub.userBagManager.getMySongJingCount();

/** The highest room that the player can enter. */
const recommendedRoom = (): BattleRoom | undefined =>
  BattleRoomConfig.battleRoomInfo.findLast((room) => isBalanceAllowed(room, ownBalance()));

/**
 * The lobby of the battle rooms. While it is open, it keeps their connection open, too, so that goods can be offered.
 */
@window('battle_lobby://UiGoldMain_other', battleLobby)
export class UiGoldMain_other extends formOf(battleLobby) implements ConnectionOwner, CoinSeeker {
  private readonly rooms: RoomCard[] = [];
  private roomIndex = 0;
  isReliefOffered = false;

  override init(node: Node): void {
    super.init(node);
    const { battleData, role } = GameModel;
    const clicks: [Node, () => void, string?][] = [
      [this.btnFastEnter, () => this.fastEnter()],
      [this.btn372, () => battleData.sendEventCondition('artifact_card')],
      [
        this.btn408,
        () => {
          role.itemType = E_ITEM_TYPE.JIAN_MIAN;
          battleData.sendEventCondition('ad_blessing');
        },
      ],
      [this.btnBackpack, () => this.openBag()],
      [this.btn_rule, () => showRules(BATTLE_ROOM_GAME), AudioName.btnclose],
      [this.btn_back, () => backToHall(this), AudioName.btnclose],
    ];
    for (const [button, onClick, sound] of clicks) UIEventListener.Get(button, true).Click(onClick, sound);
    for (const [cardIndex, room] of BattleRoomConfig.battleRoomInfo.entries()) this.addRoom(room, cardIndex);
  }

  /** If `parameters` are given, players return to this lobby when they leave a table. */
  override reload(parameters?: LobbyParameters): void {
    globalData.enterGoldMainParms = parameters ? { ...parameters, game_id: BATTLE_ROOM_GAME } : null;
    this.lb_title.text = this.desc.text = D.gameInfo[BATTLE_ROOM_GAME]?.name ?? '金币场 —— ';
    this.recommend();
    const rooms = this.roomScrollView.node;
    rooms.x = 1000;
    tween(rooms).to(0.2, { x: ROOM_LIST_X }, { ease: 'quadOut' }).start();
    battleConnection.attach(this);
  }

  override onPlayHideEnd(): void {
    battleConnection.detach(this);
  }

  // ---- rooms

  private addRoom(room: BattleRoom, cardIndex: number): void {
    const card = new RoomCard(this.roomScrollView.content!);
    const { id: roomid, name: roomname, need_min, need_max, base_score } = room;
    const range = `${numToTxtForM(need_min)}${need_max ? `-${numToTxtForM(need_max)}` : '以上'}`;
    const words = {
      stake: `底分 ${numToTxtForM(base_score)}`,
      sign: 'art://item-crystal-pile',
      range,
      isUncounted: true,
    };
    card.setData({ roomid, roomname, roomlve: roomid } as RoomRow, words);
    card.node.setPosition(...cardPosition(cardIndex, BattleRoomConfig.battleRoomInfo.length));
    UIEventListener.Get(card.node, true).Click(() => this.enter(room), AudioName.btnclose);
    this.rooms.push(card);
  }

  @listen_method([EventName.on_bag_itemChange, EventName.on_change_songjing])
  recommend(): void {
    const recommended = recommendedRoom();
    for (const card of this.rooms) card.setSelect(card.row?.roomid === recommended?.id);
    this.changci.text = recommended?.name ?? '';
  }

  private enter(room: BattleRoom): void {
    if (isBalanceAllowed(room, ownBalance())) {
      hub.deskManager.enter_bgbjgGame(room);
      return;
    }
    if (ownBalance() < room.need_min) {
      this.setRoomIndex(room.id - 1);
      // Relief is only offered to players who can't enter any room.
      this.setIsShowSubsidy(!recommendedRoom());
      GameModel.battleData.sendEventCondition('recommended_recharge');
      return;
    }
    const message = '您的松晶数已超过本房间上限\n请前往更高等级的房间游戏';
    showQuestion({ message, ok: '前往', cancel: '取消' }, () => this.fastEnter());
  }

  private fastEnter(): void {
    const recommended = recommendedRoom();
    if (recommended) this.enter(recommended);
    else hub.UiToast.showToast('沒有找到合适的场次！');
  }

  private openBag(): void {
    hub.uiManager.getUiFrm('uiBackpack', (bag) => {
      bag.show(kBackpackMenu.ZV_PROP);
      bag.showAndHideByMenu([kBackpackMenu.ZV_PROP]);
    });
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

  onReliefReceived(): void {
    this.fastEnter();
  }

  // ---- the connection

  onSignedIn(): void {
    GameModel.role.sendObtainMyMsg();
  }

  onDisconnected(): void {}

  onRejected(words: string): void {
    hub.UiToast.showToast(words);
  }

  onMessage(name: BattleMessageName, message: any): void {
    handleOfferMessage(name, message, this);
  }

  @listen_method(EventName.on_tcp_login_success)
  on_tcp_login_success(): void {
    if (this.node.active) battleConnection.attach(this);
  }
}
