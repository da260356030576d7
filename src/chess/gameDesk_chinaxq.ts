import { eventMananger } from '../core/events/EventMananger.ts';
import { EventName } from '../core/events/EventName.ts';
import { globalData } from '../core/state/GlobalData.ts';
import { tableData } from '../core/state/openTable.ts';
import type { Stop } from '../engine/clock.ts';
import { hub } from '../hub.ts';
import { type Desk, TableView } from '../table/desk/Desk.ts';
import { mjTools } from '../table/mjTools.ts';
import type { Seat } from '../table/protocol/seats.ts';
import { showJackpot } from '../table/shows/jackpot/showJackpot.ts';
import { showForm } from '../ui/forms/showForm.ts';
import { chinaxqData } from './chinaxqData.ts';

const TABLE_FORMS = ['chinaxqMain', 'chinaxqPlayerOpt', 'chinaxqInfoBtn'] as const;
const TEMPORARY_FORMS = ['chinaxqEffect', 'chinaxqTips', 'uigamescore', 'UiBfFriendList'] as const;

/** The members of a desk that the code shared by all tables uses. */
type SharedMembers =
  | 'align'
  | 'on_init'
  | 'setCameraSite'
  | 'exchange_to_desk'
  | 'playEnterDeskAni'
  | 'deskLight_show'
  | 'deskLeftNum'
  | 'endChoice';

/** View of the chess table: windows in place of a desk in 3D. */
export class gameDesk_chinaxq extends TableView implements Pick<Desk, SharedMembers> {
  /** Does nothing, because the clocks are shown in a window of their own. */
  readonly deskLeftNum = { startTimer: () => {}, stopTimer: () => {} };
  private stop: Stop = () => {};

  override onLoad(): void {
    this.stop = eventMananger.AddListener(EventName.gold_re_start_match, () => this.clear());
  }

  override onDestroy(): void {
    this.stop();
  }

  /** Called when another opponent is being searched for. */
  private clear(): void {
    this.on_init();
    if (globalData.matchID > 0) return;
    const ownPlayer = globalData.deskPlayers.find(({ uid }) => uid === globalData.myUid);
    hub.uiManager.get_loaded_ui('UiGameUser')?.showMyInitInfo(ownPlayer?.score ?? 0);
  }

  align(): void {
    for (const name of TABLE_FORMS) {
      const form = hub.uiManager.get_loaded_ui(name);
      if (form?.node.active) form.align();
    }
    this.deskLight_show(tableData(chinaxqData).board.canOperSite);
  }

  on_init(): void {
    hub.uiManager.get_loaded_ui('UiGameUser')?.hideflg();
    for (const name of [...TABLE_FORMS, ...TEMPORARY_FORMS]) hub.uiManager.HideFrm(name, false);
    // Shows how full the coin room's jackpot is.
    showJackpot((form) => form.initLayer());
  }

  showTable(): void {
    for (const name of TABLE_FORMS) showForm(name);
  }

  async setCameraSite(): Promise<void> {
    this.align();
  }

  exchange_to_desk(): void {}

  playEnterDeskAni(done: () => void): void {
    done();
  }

  deskLight_show(site: Seat): void {
    hub.uiManager.getUiFrm('UiGameUser', (form) => form.showHeadLight(mjTools.site_2_index(site)));
  }

  endChoice(): void {}
}
