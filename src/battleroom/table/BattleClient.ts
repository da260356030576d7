import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { Stop } from '../../engine/clock.ts';
import { mjClientBase } from '../../table/client/mjClientBase.ts';
import { BattleModel } from '../model/BattleModel.ts';
import { battleLine, type Owner } from '../net/BattleLine.ts';
import { faceOf, otherSuit } from '../net/cards.ts';
import { hear } from './hear.ts';
import { answer } from './offers.ts';

/** The battle rooms as the server numbers its games. */
const GAME = 13;

/** Plays at a table whose server has a line and words of its own. */
export class BattleClient extends mjClientBase implements Owner {
  private readonly model = new BattleModel();
  private stopListening: Stop = () => {};
  /** Until the server has said how things stand, nothing else counts. */
  private isSettled = false;

  override load_game(): void {
    super.load_game();
    this.stopListening = eventMananger.AddListener(EventName.on_tcp_login_success, () => battleLine.own(this));
  }

  override unload_game(): void {
    this.stopListening();
    battleLine.disown(this);
    super.unload_game();
  }

  override enterGoldGame(): void {
    battleLine.own(this);
  }

  override askAnew(): void {
    this.clearCacheoper();
    battleLine.send('C2s_Going_play_game');
  }

  // ---- the line

  entered(): void {
    this.isSettled = false;
    // What was asked before the line was lost may be decided by now.
    this.offer.close();
    this.askAnew();
  }

  lost(): void {
    this.clearCacheoper();
    this.offer.close();
  }

  heard(name: string, message: any): void {
    if (name === 'C2s_Rsp_Going_play_game') {
      this.isSettled = !message.result;
      if (this.isSettled)
        battleLine.send('C2s_OneClick_team', { game_id: GAME, place_id: globalData.entergame?.room_id });
      return;
    }
    const isWhole = name === 'S2c_Skill_release';
    if (isWhole) this.isSettled = true;
    if (!this.isSettled) return;
    if (isWhole || name === 'S2c_All_join') this.clearCacheoper();
    for (const [id, told] of hear(this.model, name, message)) {
      eventMananger.sendEvent(EventName.on_deal_gamemsg, id, told);
    }
  }

  // ---- what the player does

  override sendAnswer(code: number, { paiArr = [] }: { paiArr?: readonly number[] }): void {
    const action = answer(this.model, code, paiArr);
    if (action) battleLine.send('C2s_Action', action);
  }

  override sendRequest(id: number, draft: any): void {
    if (id === 303) {
      const left = [...this.model.hand];
      const take = (face: number) =>
        left.splice(
          left.findIndex((card) => faceOf(card) === face),
          1,
        )[0];
      battleLine.send('C2s_Exchange_card', { cards: [draft.chuPai1, draft.chuPai2, draft.chuPai3].map(take) });
    } else if (id === 315) battleLine.send('C2s_Select_lack', { lack: otherSuit(draft.dqValue) });
    else if (id === 506) battleLine.send('C2s_Trusteeship_msg', { isentrust: 2 * draft.status });
  }

  /** The server doesn't wait for the screens. */
  override acknowledge(): void {}
}
