/*
 * Lists the finished friend rooms of one game at a time and leads on to their details or to a
 * replay by code. Choosing a tab stores the game, prepares the list and the note, and then
 * requests the records. Renewing the form or tapping retry repeats just the request, for the game
 * that is still stored. The request names no game, so the answer is filtered here.
 */
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { friendsGames, gameNameOf } from '../../../services/friends/games.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { answerNote } from '../../../ui/kit/elements/answerNote.ts';
import { btn, closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { tabList } from '../../../ui/kit/elements/tabList.ts';
import { recordRow, showRecord } from './recordRow.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiBfRecord: UiBfRecord;
  }
}

/** Maximum number of records shown for a game. */
const MAX_RECORDS = 10;

const layout = dialog(
  { size: [1120, 620], title: '好友房战绩' },
  {
    'games@TabList': tabList({ at: [-434, 20], size: [200, 400], tab: [186, 62], gap: 10 }),
    'record@': btn('回放码', { color: 'jade', at: [-434, -232], size: [186, 64] }),
    'record_content@ListView': list({ at: [100, -34], size: [852, 500], item: recordRow }),
    'note@AnswerNote': answerNote('暂无战绩', { at: [100, -30] }),
    'btnClose@': closeBtn(),
  },
);

/** Lists the player's finished friend rooms by game. */
@window('ui_bf_record://UiBfRecord', layout)
export class UiBfRecord extends formOf(layout) {
  /**
   * Game of the tab chosen last. `showRecords` reads it, so a retry or renewal needs no argument.
   */
  private shownGame = 0;

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    this.games.chosen.on(({ id }) => this.showGame(id));
    this.note.retried.on(() => void this.showRecords());
    UIEventListener.Get(this.record).Click(() => showForm('uiInputNumber', openReplay, '输入比赛回放码'));
  }

  /**
   * Makes no request itself: choosing a tab triggers `showGame` through the handler set in `init`.
   * Without an argument the first game is chosen, so there must be at least one.
   */
  override reload(game?: number): void {
    const games = friendsGames();
    this.games.show(games.map((id) => ({ id, name: gameNameOf(id) })));
    this.games.choose(game ?? games[0]!);
  }

  override renew(): void {
    void this.showRecords();
  }

  /**
   * The game id identifies the list's content, here and in `showRecords`. The list is told about
   * the new game before its count is passed to the note.
   */
  private showGame(game: number): void {
    this.shownGame = game;
    this.record_content.expectContent(game);
    this.note.showState('loading', this.record_content.count);
    void this.showRecords();
  }

  /**
   * Keeps the game in a local variable, because another tab may be chosen during the request. An
   * answer that is no longer current changes nothing. After a failure the list isn't touched, and
   * the note gets its present count.
   */
  private async showRecords(): Promise<void> {
    const { shownGame: game } = this;
    const isCurrent = this.trackOpening('records');
    const response = await hub.fightInfoService.getStateRoomFightInfo();
    if (!isCurrent()) return;
    if (!response) return this.note.showState('failed', this.record_content.count);

    // Filters before cutting, so that other games don't use up the ten places. Of 30 records with
    // 12 for this game, the first 10 of those 12 remain.
    const records = response.room_record_list.filter(({ game_id }) => game_id === game).slice(0, MAX_RECORDS);
    this.note.showState('loaded', records.length);
    this.record_content.show(game, records, (node, record) => {
      // The detail form gets the whole record, which already contains the scores of each hand.
      const openDetail = () => showForm('UiBfRecordDetail', record);
      showRecord(node, record, openDetail);
    });
  }
}

/** Opens the replay of a hand whose code another player has shared. */
async function openReplay(code: string): Promise<void> {
  const hideWaiting = hub.UiWaiting.showWaiting('加载中');
  // A hand starts the replay, and null means that the code is wrong. With undefined, neither
  // happens and no message is shown here.
  const hand = await hub.stateRoomManger.getRecordBfInfoByReplayCode(code);
  hideWaiting();
  // Replay codes number the hands from 0, the replay itself from 1.
  if (hand) hub.stateRoomManger.enter_replay_by_bfInfo({ ...hand, index: hand.index + 1 });
  else if (hand === null) hub.UiToast.showToast('回放码错误');
}
