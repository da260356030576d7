import { AppConfig } from '../../core/config/AppConfig.ts';
import { combineStops } from '../../core/events/combineStops.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import type { Stop } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { mjClientBase } from '../../table/client/mjClientBase.ts';
import { requests } from '../../table/protocol/requests.ts';
import { BattleFlow } from '../BattleFlow.ts';
import { BattleModel } from '../model/BattleModel.ts';
import { GameModel } from '../model/GameModel.ts';
import { battleConnection, type ConnectionOwner } from '../net/BattleConnection.ts';
import { convertSuit } from '../net/cards.ts';
import { AUTO_PLAY } from '../net/moves.ts';
import { type BattleContent, type BattleMessage, type BattleMessageName, battleServer } from '../net/schema.ts';
import { handleOfferMessage } from '../offers/handleOfferMessage.ts';
import { listenDebugKeys } from './debugKeys.ts';
import { battle } from './messages.ts';
import { requestFor } from './offers.ts';
import { toTableMessages } from './toTableMessages.ts';

/** Messages that start a hand or restore it completely, so that steps which are still waiting become obsolete. */
const HAND_STARTS: readonly BattleMessageName[] = [battleServer.S2c_All_join, battleServer.S2c_Skill_release];

/** Translates the table's requests into messages for the battle rooms' server. */
const REQUEST_TRANSLATORS: Record<number, ((draft: any, model: BattleModel) => BattleMessage) | undefined> = {
  [requests.HUAN_SAN_Z]: ({ chuPai1, chuPai2, chuPai3 }, model) => {
    return [battleServer.C2s_Exchange_card, { cards: model.cardsFor([chuPai1, chuPai2, chuPai3]) }];
  },
  [requests.GIVEN_UP_SUIT]: ({ dqValue }) => [battleServer.C2s_Select_lack, { lack: convertSuit(dqValue) }],
  [requests.OPT_TUOGUAN]: ({ status }) => [
    battleServer.C2s_Trusteeship_msg,
    { isentrust: status ? AUTO_PLAY.on : AUTO_PLAY.off },
  ],
};

/** Client for the tables of the battle rooms, whose server has its own connection and its own messages. */
export class BattleClient extends mjClientBase implements ConnectionOwner {
  readonly model = new BattleModel();
  readonly battleFlow = new BattleFlow(this.model);
  private stopListening: Stop = () => {};

  override load_game(): void {
    super.load_game();
    this.stopListening = eventMananger.AddListener(EventName.on_tcp_login_success, () => battleConnection.attach(this));

    if (import.meta.env?.MODE !== 'production' && AppConfig.DEBUG) {
      const stopDebugKeys = listenDebugKeys(({ name, message }) => this.passToTable(name, message));
      this.stopListening = combineStops(this.stopListening, stopDebugKeys);
    }
  }

  override unload_game(): void {
    this.stopListening();
    this.battleFlow.stop();
    battleConnection.detach(this);
    super.unload_game();
  }

  override enterGoldGame(): void {
    this.battleFlow.connect();
    battleConnection.attach(this);
  }

  /** Offers the next hand. Also called by the settlement. */
  showDoubleStartLayer(isAutomatic = false): void {
    this.battleFlow.showDoubleStartLayer(isAutomatic);
  }

  leave(): void {
    this.battleFlow.leave();
  }

  override requestFullTable(): void {
    this.dropWaitingSteps();
    this.battleFlow.hasTable = false;
    battleConnection.send(battleServer.C2s_Going_play_game);
  }

  /** Drops the waiting steps, because the server sends the whole table again. Only the end of a hand is still shown. */
  private dropWaitingSteps(): void {
    this.clearCacheoper();
    const pendingResult = this.model.result;
    if (pendingResult) void this.showStep(battle.HAND_RESULT, pendingResult);
  }

  // ---- connection

  onSignedIn(): void {
    this.battleFlow.isSettled = false;
    // Choices offered before the connection dropped may have been decided in the meantime.
    this.offer.close();
    GameModel.role.sendObtainMyMsg();
    this.requestFullTable();
  }

  onDisconnected(): void {
    this.dropWaitingSteps();
    this.offer.close();
    this.battleFlow.onDisconnected();
  }

  onRejected(explanation: string): void {
    this.battleFlow.fail(explanation);
  }

  onMessage<Name extends BattleMessageName>(name: Name, message: BattleContent<Name>): void {
    handleOfferMessage(name, message, this.battleFlow);
    this.battleFlow.onMessage(name, message);
    if (!this.battleFlow.isSettled) return;
    if (HAND_STARTS.includes(name)) this.clearCacheoper();
    this.passToTable(name, message);
  }

  /** Translates a message into steps and passes them to the table. */
  private passToTable<Name extends BattleMessageName>(name: Name, message: BattleContent<Name>): void {
    for (const [id, content] of toTableMessages(this.model, name, message)) {
      eventMananger.sendEvent(EventName.on_deal_gamemsg, id, content);
    }
  }

  // ---- player actions

  override sendAnswer(code: number, { paiArr = [] }: { paiArr?: readonly number[] }): void {
    const request = requestFor(this.model, code, paiArr);
    if (request) battleConnection.send(battleServer.C2s_Action, { ...request, show_hand: false });
  }

  override sendRequest(id: number, draft: any): void {
    const [name, body] = REQUEST_TRANSLATORS[id]?.(draft, this.model) ?? [];
    if (name) battleConnection.send(name, body);
  }

  /**
   * Shows a message instead of the player's profile, because the battle rooms provide no information about other
   * players.
   */
  showPlayer(): boolean {
    hub.UiToast.showToast('暂时无法查看玩家信息!');
    return true;
  }

  /** Does nothing, because the server doesn't wait for the clients' animations. */
  override acknowledge(): void {}
}
