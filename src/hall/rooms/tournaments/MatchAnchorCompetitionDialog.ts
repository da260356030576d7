import { D } from '../../../core/config/D.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { OneAtATime } from '../../../core/tools/OneAtATime.ts';
import { successOrShowFailure } from '../../../core/tools/replies.ts';
import { withWaitingOverlay } from '../../../core/tools/withWaitingOverlay.ts';
import type { MatchRecord } from '../../../core/wire/matchTypes.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { enrol, notifyEnrolment } from '../../../services/match/enrol.ts';
import { getGameID, getMatchTypeString, getMaxPeople } from '../../../services/match/records.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { group, image, text } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { card } from '../../../ui/kit/elements/surfaces.ts';
import { type Tab, tabList } from '../../../ui/kit/elements/tabList.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { sixDigits } from '../../widgets/sixDigits.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    MatchAnchorCompetitionDialog: MatchAnchorCompetitionDialog;
  }
}

const caption = (words: string) => text(words, { at: [0, 190], fontSize: 24, color: INK.second });

const layout = dialog(
  { size: [860, 600], title: '主播赛' },
  {
    'join_root@': group(
      { at: [0, -30] },
      {
        hint: text('请输入主播的6位邀请码', { at: [0, 206], fontSize: 26, color: INK.second }),
        'pad@SixDigits': sixDigits({ at: [0, -22] }),
        'btn_anchor@': btn('开赛', { at: [338, 206], size: [130, 54], fontSize: 24, color: 'jade' }),
      },
    ),
    'start_root@': group(
      { at: [0, -30] },
      {
        games: card({ at: [-290, 0], size: [220, 440] }, { words: caption('选择游戏') }),
        'game_list@TabList': tabList({ at: [-290, -24], size: [196, 370], tab: [190, 62] }),
        sizes: card({ at: [2, 0], size: [340, 440] }, { words: caption('选择人数') }),
        'playnum_list@TabList': tabList({ at: [2, -24], size: [312, 370], tab: [306, 62] }),
        cat: image('art://cat-cheering', { at: [298, 90], size: [200, 211] }),
        'btn_join@': btn('输入邀请码', { at: [298, -84], size: [200, 62], fontSize: 24, color: 'jade' }),
        'btn_start@': btn('开赛', { at: [298, -176], size: [200, 78] }),
      },
    ),
    'btnClose@': closeBtn(),
  },
);

/**
 * Window for streamers' tournaments. Any player can join one by entering the streamer's invitation code. Players who
 * have redeemed such a code can also start one from a list.
 */
@window('hall_match://MatchAnchorCompetitionDialog', layout)
export class MatchAnchorCompetitionDialog extends formOf(layout) {
  private templateinfo: MatchRecord | null = null;
  /**
   * Tournaments of the streamer whose invitation code the player has redeemed, sorted by their maximum number of
   * players.
   */
  private matches: MatchRecord[] = [];
  private readonly requests = new OneAtATime();

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;

    // Joining a tournament by its code
    this.pad.requests = this.requests;
    this.pad.entered.on((digits) => void this.requests.run(() => this.join(Number(digits))));
    UIEventListener.Get(this.btn_anchor).Click(() => {
      this.pad.clear();
      void withWaitingOverlay(this.loadOwnMatches(), undefined, () => this.node.active);
    });

    // Starting a tournament from the list
    this.game_list.chosen.on(({ id }) => this.cheak_Game(id));
    this.playnum_list.chosen.on(({ id }) => {
      this.templateinfo = this.matches[id]!;
    });
    UIEventListener.Get(this.btn_start).Click(() => void this.requests.run(() => this.startChosen()));
    UIEventListener.Get(this.btn_join).Click(() => this.showMode('join'));
  }

  override reload(): void {
    this.btn_anchor.active = globalData.hasExchangeCode;
    this.showMode('join');
    if (globalData.hasExchangeCode) void this.loadOwnMatches();
  }

  /** Shows either the list from which the player starts a tournament, or the input for the code of one to join. */
  private showMode(mode: 'start' | 'join'): void {
    this.templateinfo = null;
    this.start_root.active = mode === 'start';
    this.join_root.active = mode === 'join';
    this.pad.clear();
  }

  // ---- choosing from the list

  /**
   * Opens the list of the tournaments of the streamer whose invitation code the player has redeemed, unless there are
   * none.
   */
  private async loadOwnMatches(): Promise<void> {
    const isCurrent = this.trackOpening();
    const response = await hub.matchService.getMatchList_new(Number(globalData.currExchangeData?.exchange_code));
    if (!response) return;

    // The response contains a single category with all tournaments of the streamer.
    const [category] = response.match_tag_list ?? [];
    const hasEntries = !!category?.match_entry_list?.length;
    const matches = hasEntries ? await hub.matchManager.getAllMatchListInfo(category) : [];
    if (!isCurrent()) return;

    this.btn_anchor.active = !!matches?.length;
    if (!matches?.length) return;

    // Don't open the list if it loaded slowly and the player is already entering a code.
    const isEnteringCode = !this.pad.isEmpty;
    if (isEnteringCode) return;

    this.showMode('start');
    this.showGames(matches.map(({ templateinfo }) => templateinfo));
  }

  /** Lists the games of these tournaments, and selects the first one. */
  private showGames(matches: MatchRecord[]): void {
    this.matches = matches.sort((a, b) => getMaxPeople(a) - getMaxPeople(b));

    const gameIds = [...new Set(this.matches.map(getGameID))].sort((a, b) => a - b);
    this.game_list.show(gameIds.map((id) => ({ id, name: D.gameInfo[id]?.name ?? `${id}` })));
    this.game_list.choose(gameIds[0]!);
  }

  /** Lists the tournaments of a game by their number of players. */
  private cheak_Game(game: number): void {
    const tabs: Tab[] = [];
    for (const [index, match] of this.matches.entries()) {
      if (getGameID(match) !== game) continue;
      // The tab's id is the tournament's index in `matches`.
      tabs.push({ id: index, name: `${getMaxPeople(match)}人${getMatchTypeString(match)}` });
    }

    this.playnum_list.show(tabs);
    this.playnum_list.choose(tabs[0]!.id);
  }

  private async startChosen(): Promise<void> {
    const { templateinfo: match } = this;
    if (!match) return;
    const isEnrolled = await this.enrol(match, 0, '开赛成功');
    if (isEnrolled) this.showDetails(match, 0);
  }

  // ---- joining by code

  private async join(code: number): Promise<void> {
    if (!code) return hub.UiToast.showToast('请输入正确的邀请码');

    const isCurrent = this.trackOpening();
    const request = hub.matchService.getMatchInfoByMatchID_anchor_code(0, 0, code);
    const match = successOrShowFailure(await withWaitingOverlay(request));
    if (!match || !isCurrent()) return;

    // Players who have redeemed a streamer's invitation code are enrolled at once. Other players see the tournament's
    // details first.
    if (globalData.hasExchangeCode) {
      const isEnrolled = await this.enrol(match, code, '报名成功');
      if (!isEnrolled) return;
    }

    this.showDetails(match, code);
  }

  // ---- used for starting and for joining a tournament

  /**
   * Enrols the player in a tournament. Returns true if they are enrolled and this window is still open. If the server
   * refuses, the window closes.
   */
  private async enrol(record: MatchRecord, code: number, successText: string): Promise<boolean> {
    const isCurrent = this.trackOpening();
    const entryId = await enrol(record, code);

    // The id is 0 if the server has refused, and null if the player has cancelled or there was no response.
    const isRefused = entryId === 0;
    if (isRefused && isCurrent()) this.hide();
    if (!entryId) return false;

    await notifyEnrolment(record, true);
    hub.UiToast.showToast(successText);

    return isCurrent();
  }

  private showDetails(templateinfo: MatchRecord, anchor_code: number): void {
    this.hide();
    showForm('MatchRewardAndDetailWindow', { templateinfo, anchor_code });
  }
}
