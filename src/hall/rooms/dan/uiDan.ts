/*
 * Builds the window with the player's dan in each ranked game and a ranking beside it. Opening,
 * renewing, retrying and a matching hall message all lead to one load, which fills the game tabs
 * and chooses one. That choice calls showGame, which fills the card and the player's own row and
 * then requests the ranking. The loaded grades and the current game id are shared between these
 * steps, and the buttons for playing and for rewards act on that id. An answer that is no longer
 * current is dropped.
 */
import { D } from '../../../core/config/D.ts';
import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { withWaitingOverlay } from '../../../core/tools/withWaitingOverlay.ts';
import type { DanRanked } from '../../../core/wire/hall/danTiers.ts';
import { Hall } from '../../../core/wire/hallMessages.ts';
import { isPush } from '../../../core/wire/pushes.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import type { Grade } from '../../../services/dan/DanManager.ts';
import { bestGrade, danView, rankedRule } from '../../../services/dan/danView.ts';
import { me } from '../../../services/player/me.ts';
import { showHead } from '../../../services/player/showPlayer.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { answerNote } from '../../../ui/kit/elements/answerNote.ts';
import { image, text } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn, roundBtn } from '../../../ui/kit/elements/buttons.ts';
import { changingTitle, dialog } from '../../../ui/kit/elements/dialog.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { nick } from '../../../ui/kit/elements/nick.ts';
import { darkPanel, rowCard } from '../../../ui/kit/elements/surfaces.ts';
import { tabList } from '../../../ui/kit/elements/tabList.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { showRankPlace } from '../../widgets/placeMark.ts';
import { LOWEST_ROOM } from '../coin/lobbyRules.ts';
import { danCard, showDan, showDanIcon } from './danBadge.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiDan: uiDan;
  }
}

const rankRow = rowCard(
  { size: [430, 66] },
  {
    'place@': image(null, { at: [-184, 0], size: [46, 46] }),
    'head@Sprite': image('art://face-01', { at: [-128, 0], size: [50, 50] }),
    'nick@Label': nick(192, { at: [-94, 12], anchor: [0, 0.5], fontSize: 22 }),
    'danTitle@Label': text('', { at: [-94, -15], anchor: [0, 0.5], fontSize: 20, color: INK.second }),
    'danico@Sprite': image(null, { at: [130, 0], size: [50, 50] }),
    'startNum@Label': text('', { at: [160, 0], anchor: [0, 0.5], fontSize: 22, weight: 900, color: '#E0701A' }),
  },
);

/**
 * The player's own row copies rankRow with a different position, so showRankedPlayer can fill it
 * like any row of the list. The dialog's own title is empty because labelTitle shows the season.
 */
const layout = dialog(
  { size: [1152, 636], title: '' },
  {
    'labelTitle@Label': changingTitle(636),
    'games@TabList': tabList({ at: [-460, -30], size: [180, 500], tab: [172, 62] }),
    'card@': danCard({ at: [-164, 6] }, 200),
    'sort@Label': text('', { at: [-164, -170], fontSize: 24, weight: 900, color: '#E0701A' }),
    'btn_fast@': btn('快速开始', { at: [-164, -228], size: [230, 72] }),
    'btnUpgrade@': btn('晋级奖励', { at: [-282, 206], size: [150, 52], fontSize: 24, color: 'jade' }),
    'btnSeasonRecord@': btn('赛季记录', { at: [-122, 206], size: [150, 52], fontSize: 24, color: 'jade' }),
    'btn_help@': roundBtn('art://glyph-help', { at: [-10, 206], size: [48, 48] }),
    ranking: darkPanel(
      { at: [284, -30], size: [476, 500] },
      {
        'listView@ListView': list({ at: [0, 44], size: [440, 390], item: rankRow, gap: 6 }),
        'note@AnswerNote': answerNote('还没有人上榜', { at: [0, 44], color: INK.cream }),
        'own@': { ...rankRow, place: { ...rankRow.place, at: [0, -202] } },
      },
    ),
    'btnBack@': closeBtn(),
  },
);

/** Shows the player's dan (rank) in each ranked game this season, and the ranking of the best players. */
@window('hall_dan://uiDan', layout)
export class uiDan extends formOf(layout) {
  /**
   * Holds the last answer that contained at least one game. showGame looks games up here, so load
   * must replace it before it chooses a tab.
   */
  private grades: readonly Grade[] = [];
  /**
   * Stays 0 until showGame has run for the first time. openRewards does nothing while it is 0.
   */
  curGameId = 0;

  override init(node: Node): void {
    super.init(node);
    this.games.chosen.on(({ id }) => this.showGame(id));
    // A retry may follow a failed ranking as well as failed dans. Loading the dans covers both,
    // because choosing the tab requests the ranking again.
    this.note.retried.on(() => void this.load({ keepsGame: true }));

    UIEventListener.Get(this.btn_fast).Click(() => startRanked(this.curGameId));
    UIEventListener.Get(this.btnUpgrade).Click(() => void this.openRewards());
    UIEventListener.Get(this.btnSeasonRecord).Click(() => {
      showForm('uiDanSeasonRecord');
    });
    UIEventListener.Get(this.btn_help).Click(() => {
      showForm('UiActRule', { url: 'ab_text://Rank_rule' });
    });
  }

  /**
   * Starts from the best game again, unlike renew. The count tells the note how many entries of an
   * earlier opening are still in the list.
   */
  override reload(): void {
    this.note.showState('loading', this.listView.count);
    void this.load();
  }

  override renew(): void {
    void this.load({ keepsGame: true });
  }

  /** Loads the dans again if a message about a higher one, or about a new season, opens over this window. */
  @listen_method(EventName.on_deal_hallmsg)
  onPush(id: number, push: unknown): void {
    const hasChanged = isPush(Hall.danRaised, id, push) || isPush(Hall.danSeasonEnded, id, push);
    // A hidden window can ignore the message, because reload requests the dans anyway when it
    // opens again.
    if (hasChanged && this.node.active) this.renew();
  }

  /**
   * Loads the player's dans (ranks) and selects their best game. If `keepsGame` is true, the current game stays
   * selected.
   */
  private async load({ keepsGame = false } = {}): Promise<void> {
    // The check is created before the request and asked after it, so that a late answer cannot
    // overwrite what a newer one has shown.
    const isCurrent = this.trackOpening();
    const grades = await hub.danManager.getMyDanDetail();
    if (!isCurrent()) return;
    if (!grades) return this.note.showState('failed', this.listView.count);
    // An empty answer is not a failure, but it has to end here: the code below needs at least one
    // grade to select.
    if (!grades.length) return this.note.showState('loaded', this.listView.count);

    this.grades = grades;
    this.games.show(grades.map(({ game_id: id }) => ({ id, name: D.gameInfo[id]?.name ?? `${id}` })));

    // The current game can be absent from the new answer, and then the best game is chosen as on
    // opening. If curGameId is 1066, an answer with 4041 and 1066 stays on 1066, while an answer
    // with only 4041 moves to 4041.
    const currentGrade = keepsGame ? grades.find(({ game_id }) => game_id === this.curGameId) : undefined;
    const selectedGrade = currentGrade ?? bestGrade(grades);
    // This leads to showGame through the chosen event. A renewal relies on that even for the game
    // that was already selected, because nothing else here refreshes the card.
    this.games.choose(selectedGrade.game_id);
  }

  private showGame(gameId: number): void {
    // The tabs are made from this same array, so the id of a chosen tab is found in it.
    const { cur_season: currentSeason } = this.grades.find(({ game_id }) => game_id === gameId)!;
    const { season_id, dan_id, score, sort: place } = currentSeason;

    this.curGameId = gameId;
    this.labelTitle.text = `段位: SS${season_id}赛季`;

    // The card would show the player's place among the best instead of the progress to the next star. To show both, the
    // place has a label of its own here.
    const dan = danView(dan_id, score, place);
    const danWithoutPlace = dan && { ...dan, place: '' };
    showDan(this.card, danWithoutPlace);
    // With score 13,620 and place 12, this label reads 第12名 while the card reads 120/13500.
    this.sort.text = dan?.place ?? '';

    // The player's own row is below the ranking.
    const { name: nickname, head } = me();
    showRankedPlayer(this.own, place, { dan_id, score, nickname, head });
    void this.showRanking(gameId);
  }

  private async showRanking(gameId: number): Promise<void> {
    // The ranking has a key of its own, apart from the check in load, since it is also requested
    // when the player merely changes tabs.
    const isCurrent = this.trackOpening('ranking');
    // Names the game before the request. Entries of another game disappear at once, while those of
    // the same game stay with their scroll position. The count in the next line depends on this,
    // so the order matters.
    this.listView.expectContent(gameId);
    this.note.showState('loading', this.listView.count);

    const rankedPlayers = await hub.danManager.getDanRankByGameId(gameId);
    if (!isCurrent()) return;

    // A null answer means that the request failed, and the entries stay. An empty array is a valid
    // answer and goes to the list.
    if (rankedPlayers) {
      this.listView.show(gameId, rankedPlayers, (node, player, index) => showRankedPlayer(node, index + 1, player));
    }
    // The count is read after the list has changed, so the note judges the new entries and not the
    // old ones.
    this.note.showState(rankedPlayers ? 'loaded' : 'failed', this.listView.count);
  }

  private async openRewards(): Promise<void> {
    // The id is kept from before the request, so the reward window gets the game that was asked
    // about even if the player changes tabs meanwhile.
    const gameId = this.curGameId;
    if (!gameId) return;

    const isCurrent = this.trackOpening();
    const response = await withWaitingOverlay(hub.danManager.getMyMaxDanRewardId(gameId));
    if (!response || !isCurrent()) return;
    showForm('uiDanUpgrade', gameId, response.max_reward_id);
  }
}

/**
 * Fills a row of the ranking or the player's own row. The caller supplies the place: the list
 * passes index + 1, so the first entry gets place 1 and the players must arrive in ranking order,
 * while the own row passes the place from the player's grade.
 */
function showRankedPlayer(node: Node, place: number, { dan_id, score, nickname, head }: DanRanked): void {
  const parts = fieldsOf(node, rankRow);
  const view = danView(dan_id, score);

  showRankPlace(parts.place, place);
  parts.nick.text = nickname;
  // A dan without a view leaves the title and the stars blank, which also clears what the row
  // showed before.
  parts.danTitle.text = view?.row.danName ?? '';
  parts.startNum.text = view ? `x${view.stars}` : '';
  if (view) showDanIcon(parts.danico, view.row.danIcon3);
  void showHead(parts.head, head);
}

/** Enters the recommended room for ranked hands. Its game may differ from the selected one. */
function startRanked(gameId: number): void {
  const rule = rankedRule(gameId);
  // A game without a ranked rule has no room to recommend, so the button has no effect.
  if (!rule) return;

  // Of the rooms that fit the player's balance, choose the lowest or the highest one.
  const { deskManager } = hub;
  const prefersLowest = rule.recommend === LOWEST_ROOM;
  const roomId = prefersLowest
    ? deskManager.getFastEnterRoomIdByRuleId(rule.ruleid)
    : deskManager.getFastEnterRoomByFlashback(rule.ruleid);

  // After the hand, the player returns to the hall, not to the lobby that they visited last.
  globalData.returnToLobby(null);
  void deskManager.checkAndEnterGameByRoomId(roomId);
}
