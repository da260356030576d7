import type { UiFrmBase } from '../ui/forms/UiFrmBase.ts';
import type { Option } from './client/offer.ts';
import type { Seat, View } from './protocol/seats.ts';

/** Coins of a hand, as push 13009 tells them. */
export interface HandScores {
  desk_id: number;
  /** 1: shown with the hands laid down, else at once. */
  is_over: number;
  /** Names of the winning hands by seat, with commas between. */
  extradata: string;
  players: { user_id: number; real_score: number; cur_score?: number; is_over?: number; is_kick?: number }[];
}

/** Push 13008: how a hand in a coin room ended. */
export interface HandResult {
  players: { user_id: number; init_score: number; real_score: number; is_double: number }[];
  is_last_ju: number;
  [field: string]: unknown;
}

/** What the table asks of its windows; each window's class implements its line. Places are views, unless named site. */
declare module '../ui/forms/Forms.ts' {
  interface Forms {
    UiGameMain: UiFrmBase & {
      on_init(): void;
      /** The sign of an operation; resolves when it has been seen. */
      show_oper(view: View, code: number, value?: number, goes?: boolean): Promise<void>;
      /** An effect for so many seconds; a view without a place of its own means the middle. */
      show_operex(view: View, effect: string, seconds?: number, animation?: string): Promise<void>;
      show_laizi(values: number[]): Promise<void>;
      recshow_laizi(values: number[]): void;
      setleft(count: number): void;
      setleftActive(on: boolean): void;
      setBtnMeunVisible(on?: boolean): void;
      set_menuVisible(on: boolean): Promise<void>;
      setBfRuleinfo(room: object): void;
      setBfju(hand: number, hands: number): void;
      showBFWanFa(on: boolean): void;
      /** Says that the table plays for the player; kind 1 can't be left. */
      set_tuoguanPanel(on: boolean, kind?: number): void;
      set_showtuoguan(seats: { status: number; num: number }[]): void;
      close_tuoguan(): void;
    };
    UiGameUser: UiFrmBase & {
      reflash(): void;
      updatePlayerInfo(view: View): void;
      set_fenArr(): void;
      hideflg(): void;
      show_zhuang(): void;
      show_lazhuang(): void;
      showHeadLight(view: View): void;
      hideHeadLight(): void;
      SetInitCount(site: Seat): void;
      SetleftCount(site: Seat, text: string): void;
      set_userdelegate(view: View, on: boolean): void;
      updateDoubleState(flags: boolean[], animate: boolean): void;
      updateGoldGameOffline(uid: number, online?: boolean): void;
      updateRebornState(uid: number, coins: number): void;
      useReborn(uid: number, coinsLeft: number): void;
      showFansCard(): void;
      on_gold_defeat(site: Seat): void;
      hideGrayImg(view: View): void;
      play_zhansha_ani(view: View): void;
      dealJinZhongZhao(view: View, on: boolean): void;
      openTalk(view: View, text: string): void;
    };
    UiGameOper: UiFrmBase & { ask_oper_select(options: Option[], answer: (option: Option) => void): void };
    uiGameting: UiFrmBase & { setbtn_ting(on: boolean): void };
    UiGameWipes: UiFrmBase & { show_wipes(): void };
    uigamehuAni: UiFrmBase & { setHuAni(): void };
    uigameStartAction: UiFrmBase & { show(uids: number[], end?: () => void): void };
    uigameConsumeTip: UiFrmBase;
    uigamesharedesk: UiFrmBase & { show(uid: number): void };
    uigameDoubleStart: UiFrmBase & { setData(room: number): void; startTimeAction(): void };
    uigamegoldscore: UiFrmBase & {
      showHuType(scores: HandScores): Promise<void>;
      showScore(scores: HandScores): Promise<void>;
    };
    uiGamediss: UiFrmBase & { preShow(done: () => void, result: HandResult): void; updateBallRecord(): void };
    uiGamegoldflytip: UiFrmBase & { show(site: Seat, kind: number): void; hide_tips(site: Seat): void };
    uiGameGoldFlyAni: UiFrmBase & { show_Ani(site: Seat, isOut: boolean): void };
  }
}
