/*
 * Tells the player how a level ended and offers what can follow: another game, sharing, leaving
 * or, after some losses, continuing. `reload` drives it all: it paints the outcome, sets up the
 * revival buttons, reports the end to the board and, in the two ranked modes, has the result shown
 * and submitted. The figures are read from the current board, so it must still hold the finished
 * game at that point. The server's answer arrives later and affects only the record badge.
 */
import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { fortmatSecond, timeDuration } from '../../../core/tools/times.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { showPlayer } from '../../../services/player/showPlayer.ts';
import { C10TTL_MODE } from '../../../services/rooms/c10ttl.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { image, text } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn, roundBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { headFrame } from '../../../ui/kit/elements/headFrame.ts';
import { badge } from '../../../ui/kit/elements/marks.ts';
import { nick } from '../../../ui/kit/elements/nick.ts';
import { repeat } from '../../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { card, tray } from '../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { gameBtn, setGameBtn } from '../../shared/gameBtn.ts';
import { outcomeBanner, outcomeInk, showOutcome } from '../../shared/outcome.ts';
import { NEW_RECORD, RankType } from '../../shared/RankForm.ts';
import type { c10ttlGameDesk } from '../board/c10ttlGameDesk.ts';
import { EndedBy, reportEnd } from '../board/deskControls.ts';
import { priceOf } from '../levels.ts';
import { offerToShare, SHARE } from '../versus/shareButton.ts';
import { askToLeave } from './askToLeave.ts';
import { enterLevel } from './enterLevel.ts';
import { Revival, revivalButtons } from './Revival.ts';

/**
 * Merges the window into the shared `Forms` type. This exists only for the type checker and leaves
 * nothing at run time.
 */
declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlDiss: c10ttlDiss;
  }
}

/** One line of the game's result, such as the time taken: its name and its value. */
const factLayout = tray(
  { size: [232, 64] },
  {
    'name@Label': text('', { at: [-96, 0], anchor: [0, 0.5], fontSize: 22, color: INK.second }),
    'value@Label': text('', { at: [96, 0], anchor: [1, 0.5], fontSize: 26, weight: 900 }),
  },
);

/**
 * `revival@` and `facts@` sit at almost the same height (-86 and -88), so they can't both be
 * filled. `showFacts` keeps the facts empty while the revival buttons are active.
 */
const layout = dialog(
  { size: [700, 480], staysOpen: true },
  {
    outcome: outcomeBanner(190),
    'words@Label': text('', { at: [0, 64], fontSize: 24, weight: 700, color: INK.second }),
    'rank_root@': card(
      { at: [0, -3], size: [480, 88], hidden: true },
      {
        'head@Sprite': image('art://face-01', { at: [-190, 0], size: [54, 54] }),
        'frame@Skeleton': headFrame({ at: [-190, 0], size: [54, 54] }),
        'user_name@Label': nick(270, { at: [-146, 18], anchor: [0, 0.5], fontSize: 22, color: INK.second }),
        'score@Label': text('', { at: [-146, -16], anchor: [0, 0.5], fontSize: 30, weight: 900 }),
        'new_win@': badge('新纪录', 'red', { at: [180, 0], hidden: true }),
      },
    ),
    'revival@': revivalButtons({ at: [0, -86] }),
    'facts@': autoLayout({ at: [0, -88], layout: { spacingX: 16 } }, {}),
    buttons: autoLayout(
      { at: [0, -172], layout: { spacingX: 28 } },
      {
        'btn_hall@': btn('返回', { size: [190, 72], color: 'jade' }),
        'btn_goon@': gameBtn({ size: [250, 72] }),
        'btn_share@': roundBtn('art://glyph-share', { size: [66, 66] }),
      },
    ),
    'btnClose@': closeBtn(),
  },
);

/** The result of a level, with buttons to go on. Some lost levels can be continued by shuffling the tiles. */
@window('ui_c10ttl://c10ttlDiss', layout)
export class c10ttlDiss extends formOf(layout) {
  /**
   * Assigned in `init`. `reload` and the bag listener use it without a check, so neither may run
   * before that.
   */
  private revivalView!: Revival;

  override init(node: Node): void {
    super.init(node);
    this.revivalView = new Revival(this.revival, this);
    // The mode is read at the moment of the click, so the button replays whichever mode the board
    // holds then, not the one it held when the window was built.
    UIEventListener.Get(this.btn_goon).Click(() => enterLevel(this.board.game_Data.game_mode, this));
    for (const button of [this.btn_hall, this.btnClose])
      UIEventListener.withSharedCooldownOnly(button).Click(() => askToLeave(this, this.board));
  }

  /**
   * Looked up on each use instead of being kept in a field, so the window follows `globalData` if
   * the board there is replaced.
   */
  private get board(): c10ttlGameDesk {
    return globalData.c10_GameDesk;
  }

  override reload(isWin: boolean): void {
    const { game_mode } = this.board.game_Data;
    const isRanked = game_mode === C10TTL_MODE.RANK_SCORE || game_mode === C10TTL_MODE.RANK_TIME;

    showOutcome(this, isWin);
    setGameBtn(this.btn_goon, '再来一局', priceOf(game_mode));
    // Has to come before `showFacts`, which reads `revival.active` to decide whether there is room
    // for the facts.
    this.revivalView.show(!isWin);
    reportEnd(this.board, isWin ? EndedBy.win : EndedBy.loss);

    this.words.text = isWin ? '所有的牌都翻开了！' : '没有可以消除的牌了';
    this.rank_root.active = isRanked;
    // Not awaited, so the rest of the window is filled without waiting for the server. The code
    // before the first `await` still runs at once, so the score and colour are set before `reload`
    // goes on.
    if (isRanked) void this.set_RankInfo(isWin);

    offerToShare(this.btn_share, this, SHARE.result);
    const isWorthSharing = isRanked && isWin;
    // This can only hide the button. After a ranked win it keeps whatever state `offerToShare`
    // gave it; a lost or unranked game hides it in any case.
    if (!isWorthSharing) this.btn_share.active = false;

    this.showFacts(isWin);
  }

  /** Shows further results of the game, unless the buttons that continue a lost game need their space. */
  private showFacts(isWin: boolean): void {
    // An empty list is still passed on to `repeat` rather than skipping the call, so that rows
    // from an earlier result don't remain beside the revival buttons.
    const facts = this.revival.active ? [] : this.factsOf(isWin);
    repeat(this.facts, factLayout, facts, (node, { caption, value }) => {
      const parts = fieldsOf(node, factLayout);
      parts.name.text = caption;
      parts.value.text = value;
    });
  }

  /**
   * Updates the buttons, so that a player who already owns an unused shuffle (a helping item) doesn't pay for another.
   */
  @listen_method(EventName.on_bag_itemChange)
  on_bag_itemChange(): void {
    // The bag can change while this window is closed or shows a result that can't be continued,
    // and then there is nothing to update. Active revival buttons imply a loss, which is why
    // `true` can be passed here.
    if (this.node.active && this.revival.active) this.revivalView.show(true);
  }

  /**
   * Returns further results of the game: the time, unless it is already shown as the ranked result, and the longest
   * chain of pairs.
   */
  private factsOf(isWin: boolean): { caption: string; value: string }[] {
    // A timed win with a longest chain of 5 gives only the chain, as the time already stands in
    // the rank card. A timed loss with the same chain gives both, because the card then says that
    // the level wasn't passed.
    const { topLayer, game_Data } = this.board;
    const facts = [];

    const isTimed = game_Data.game_mode === C10TTL_MODE.RANK_TIME;
    const isTimeShownAbove = isTimed && isWin;
    if (!isTimeShownAbove) {
      // The timed mode uses `all_Time`, the same value that is shown and submitted as its ranked
      // result. Other modes use `gameTime`.
      const seconds = isTimed ? topLayer.all_Time : topLayer.gameTime;
      facts.push({ caption: '用时', value: fortmatSecond(seconds) });
    }

    const longestChain = game_Data.combo.longest;
    if (longestChain > 0) facts.push({ caption: '最长连击', value: `${longestChain}` });

    return facts;
  }

  /** Shows and submits a ranked result. A score always counts, a time only if the player has won. */
  private async set_RankInfo(isWin: boolean): Promise<void> {
    // Taken before the request, so that an answer arriving after this opening has ended can be
    // recognised and ignored.
    const isCurrent = this.trackOpening();
    // Hidden until the server confirms a record; otherwise the badge of an earlier game could show
    // while the request is running.
    this.new_win.active = false;
    this.score.color = outcomeInk(isWin);
    this.score.text = this.rankedResult(isWin);
    void showPlayer(globalData.myUid, { head: this.head, frame: this.frame, name: this.user_name });

    const response = await this.submitResult(isWin);
    // `response` is null when a lost timed game sent nothing. A lost score game is submitted, but
    // even a new record then shows no badge, because `isWin` is required too.
    if (isCurrent()) this.new_win.active = isWin && response?.is_new === NEW_RECORD;
  }

  /**
   * In score mode 1200 points read "1200分" whether the game was won or lost. In timed mode a loss
   * has no valid time, so a fixed text takes its place.
   */
  private rankedResult(isWin: boolean): string {
    const { topLayer, game_Data } = this.board;
    if (game_Data.game_mode === C10TTL_MODE.RANK_SCORE) return `${topLayer.all_Score}分`;
    return isWin ? timeDuration(topLayer.all_Time) : '未通过';
  }

  /**
   * The arguments after the type are time, score and longest chain. Score mode sends 0 as its
   * time, timed mode sends the time alone, and a lost timed game makes no request and yields null.
   */
  private async submitResult(isWin: boolean) {
    const { topLayer, game_Data } = this.board;
    const service = hub.GC10ttlService;
    if (game_Data.game_mode === C10TTL_MODE.RANK_SCORE)
      return service.sendGameEndData(RankType.score, 0, topLayer.all_Score, game_Data.combo.longest);
    return isWin ? service.sendGameEndData(RankType.time, topLayer.all_Time) : null;
  }
}
