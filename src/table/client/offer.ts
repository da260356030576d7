import { globalData } from '../../core/state/GlobalData.ts';
import { clock, type Stop } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import type { Tile } from '../board/Board.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import type { common } from '../protocol/common.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import type { mjClientBase } from './mjClientBase.ts';

export type Offer = MessageOf<typeof common, 500>;
export type Option = Offer['optArr'][number];

/** How far an option may be taken without the player, in this order. */
const AUTOMATIC = [1, 2, 10];
/** Seconds that the player gets beyond those that he sees. */
const GRACE = 1;

/** What is played for a player who does not answer. */
export function automatic(options: readonly Option[]): Option | undefined {
  return AUTOMATIC.map((flag) => options.find(({ flgAuto }) => flgAuto === flag)).find(Boolean);
}

/**
 * The one question that is open. Button, tile, time-out and trusteeship all end in `answer`; the first one counts, and the
 * others find nothing open any more.
 */
export class OpenOffer {
  private offer: Offer | null = null;
  private stop: Stop = () => {};

  constructor(private readonly client: mjClientBase) {}

  get isOpen(): boolean {
    return this.offer !== null;
  }

  ask(offer: Offer): void {
    this.close();
    const { optArr: options, pSite } = offer;
    if (pSite !== globalData.mySite || !options.length) return;
    this.offer = offer;
    const { data } = this.client;
    const choice = automatic(options);
    const isWithoutPlayer = choice?.flgAuto === 1 || data.trusteeshipState || data.checkCanAutoChu();
    if (choice && isWithoutPlayer) {
      this.answer(choice);
      return;
    }
    const { gameDesk } = this.client;
    gameDesk.askForTile(options, (option, tile) => this.answer(option, tile));
    hub.uiManager.getUiFrm('UiGameOper', (form) => {
      if (this.offer === offer) form.ask_oper_select(options, (option) => this.answer(option));
    });
    // Friends wait for each other.
    if (globalData.bfID <= 0) this.countDown(globalData.trusteeshipTime() + GRACE);
  }

  /** The player takes part in the trusteeship from now on; what is open is answered at once. */
  giveUp(): void {
    if (!this.offer) return;
    this.client.data.trusteeshipState = true;
    this.client.cmd_506(1);
    this.answer(automatic(this.offer.optArr) ?? null);
  }

  /** Without an option nothing is sent: the server acts in its own time. */
  answer(option: Option | null, tile?: Tile): void {
    const { offer, client } = this;
    if (!offer) return;
    this.close();
    if (!option) return;
    client.sendAnswer(option.operCode, {
      operIndex: offer.operIndex,
      paiArr: option.paiArr.map(({ paiVal }) => paiVal),
    });
    if (option.operCode === Opt_Enum_MJ.OPT_CHU_PAI) client.discardEarly(option, tile);
  }

  /** Takes everything away that asks the player. */
  close(): void {
    this.stop();
    this.stop = () => {};
    if (!this.offer) return;
    this.offer = null;
    this.client.gameDesk.endChoice();
    this.client.gameDesk.deskLeftNum.stopTimer();
    hub.uiManager.HideFrm('UiGameOper', false);
  }

  private countDown(seconds: number): void {
    const site = globalData.mySite;
    const seats = () => hub.uiManager.get_loaded_ui('UiGameUser');
    seats()?.SetInitCount(site);
    let left = seconds;
    const stop = clock.every(1000, () => {
      left--;
      if (left > 0) seats()?.SetleftCount(site, String(left));
      else this.giveUp();
    });
    this.stop = () => {
      stop();
      seats()?.SetleftCount(site, '');
    };
  }
}
