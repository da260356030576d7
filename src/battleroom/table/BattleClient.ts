import { AppConfig } from '../../core/config/AppConfig.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { stopAll } from '../../core/events/stopAll.ts';
import type { Stop } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { mjClientBase } from '../../table/client/mjClientBase.ts';
import { Between } from '../between.ts';
import { BattleModel } from '../model/BattleModel.ts';
import { GameModel } from '../model/GameModel.ts';
import { battleLine, type Owner } from '../net/BattleLine.ts';
import { otherSuit } from '../net/cards.ts';
import { hearOffers } from '../offers/hearOffers.ts';
import { listenDebugKeys } from './debugKeys.ts';
import { hear } from './hear.ts';
import { answer } from './offers.ts';

/** Messages that start a hand or restore it completely, so that steps which are still waiting become obsolete. */
const BEGINNINGS = ['S2c_All_join', 'S2c_Skill_release'];

/** Translates the table's requests into messages of this server. */
const REQUESTS: Record<number, ((draft: any, model: BattleModel) => [name: string, body: object]) | undefined> = {
  303: ({ chuPai1, chuPai2, chuPai3 }, model) => {
    return ['C2s_Exchange_card', { cards: model.cardsFor([chuPai1, chuPai2, chuPai3]) }];
  },
  315: ({ dqValue }) => ['C2s_Select_lack', { lack: otherSuit(dqValue) }],
  506: ({ status }) => ['C2s_Trusteeship_msg', { isentrust: 2 * status }],
};

/** Client for the tables of the battle rooms, whose server has its own connection and its own messages. */
export class BattleClient extends mjClientBase implements Owner {
  readonly model = new BattleModel();
  readonly between = new Between(this.model);
  private stopListening: Stop = () => {};

  override load_game(): void {
    super.load_game();
    this.stopListening = stopAll(
      eventMananger.AddListener(EventName.on_tcp_login_success, () => battleLine.own(this)),
      AppConfig.DEBUG ? listenDebugKeys((name, message) => this.tell(name, message)) : () => {},
    );
  }

  override unload_game(): void {
    this.stopListening();
    this.between.stop();
    battleLine.disown(this);
    super.unload_game();
  }

  override enterGoldGame(): void {
    this.between.connect();
    battleLine.own(this);
  }

  /** Offers the next hand. Also called by the settlement. */
  showDoubleStartLayer(isAutomatic = false): void {
    this.between.showDoubleStartLayer(isAutomatic);
  }

  leave(): void {
    this.between.leave();
  }

  override askAnew(): void {
    this.forget();
    this.between.hasTable = false;
    battleLine.send('C2s_Going_play_game');
  }

  /** Drops the waiting steps, because the server sends them again. Only the end of a hand is still shown. */
  private forget(): void {
    this.clearCacheoper();
    const { result } = this.model;
    if (result) void this.showStep(176, result);
  }

  // ---- connection

  entered(): void {
    this.between.isSettled = false;
    // Choices offered before the connection dropped may have been decided in the meantime.
    this.offer.close();
    GameModel.role.sendObtainMyMsg();
    this.askAnew();
  }

  lost(): void {
    this.forget();
    this.offer.close();
    this.between.lost();
  }

  refused(words: string): void {
    this.between.fail(words);
  }

  heard(name: string, message: any): void {
    hearOffers(name, message, this.between);
    this.between.heard(name, message);
    if (!this.between.isSettled) return;
    if (BEGINNINGS.includes(name)) this.clearCacheoper();
    this.tell(name, message);
  }

  /** Translates a message into steps and passes them to the table. */
  private tell(name: string, message: any): void {
    for (const [id, told] of hear(this.model, name, message)) {
      eventMananger.sendEvent(EventName.on_deal_gamemsg, id, told);
    }
  }

  // ---- player actions

  override sendAnswer(code: number, { paiArr = [] }: { paiArr?: readonly number[] }): void {
    const action = answer(this.model, code, paiArr);
    if (action) battleLine.send('C2s_Action', action);
  }

  override sendRequest(id: number, draft: any): void {
    const said = REQUESTS[id]?.(draft, this.model);
    if (said) battleLine.send(...said);
  }

  /** Shows a message instead, because the battle rooms provide no information about other players. */
  showPlayer(): boolean {
    hub.UiToast.showToast('暂时无法查看玩家信息!');
    return true;
  }

  /** Does nothing, because the server doesn't wait for the clients' animations. */
  override acknowledge(): void {}
}
