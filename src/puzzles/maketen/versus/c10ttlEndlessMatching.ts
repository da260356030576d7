/*
 * Lets a player search for an opponent in the endless game, or create or join a friend room. The
 * page is either idle or searching, and `setSearching` switches the title and controls between the
 * two. Starting a search passes the chosen props to `searchOpponent`; a found match comes back
 * through `on_match_suss`, and `on_cancel_match` restores the idle look. Each `reload` begins from
 * that idle look, and hiding the page ends the search unless the player is in a friend room.
 */
import { D } from '../../../core/config/D.ts';
import { onOffManager } from '../../../core/config/OnOffManager.ts';
import { OnOffType } from '../../../core/config/OnOffType.ts';
import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { isPopupDue, markPopupShown } from '../../../core/records/popupsShown.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { MAX_COVER_SECONDS } from '../../../core/tools/retryUntilReply.ts';
import { serverTime } from '../../../core/tools/serverTime.ts';
import { withWaitingOverlay } from '../../../core/tools/withWaitingOverlay.ts';
import type { Node } from '../../../engine/Node.ts';
import { hallBg } from '../../../hall/widgets/HallBgComp.ts';
import { showHelp } from '../../../hall/widgets/showHelp.ts';
import { hub } from '../../../hub.ts';
import { C10TTL_MODE } from '../../../services/rooms/c10ttl.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { dim, screen, text, title } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { setClosesForm } from '../../../ui/kit/elements/closeOnTap.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { SettledRanking } from '../../shared/dans.ts';
import { gameBtn, setGameBtn } from '../../shared/gameBtn.ts';
import { barButton, pageBar } from '../../shared/pageBar.ts';
import { timeLeft } from '../../shared/settlement.ts';
import { ENDLESS_HELP_ID, ENDLESS_ROW } from '../levels.ts';
import { type FoundMatch, matchSeats, showFoundOpponent } from './MatchSeats.ts';
import { matchPriceOf } from './modes.ts';
import { chosenProps, propChoice } from './propChoice.ts';
import { canPlayEndless, createRoom } from './rooms.ts';
import { cancelSearch, endSearch, isSearching, searchOpponent, withdrawSearch } from './search.ts';
import { offerToShare, SHARE } from './shareButton.ts';

/**
 * Adds the page to the shared form types, so `showForm` and similar calls can check its name. This
 * has no effect at runtime.
 */
declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlEndlessMatching: c10ttlEndlessMatching;
  }
}

/**
 * The part of each key before `@` is the field name that the class uses, such as `this.season`.
 * The idle row and the cancel button share one position, so only one of them may be active at a
 * time.
 */
const layout = screen({
  'bg@HallBgComp': hallBg,
  shade: dim(0.35),
  'heading@Label': title('无尽对战', { at: [0, 262], fontSize: 50 }),
  'season@Label': text('', { at: [0, 212], font: 'text', fontSize: 22, color: INK.cream }),
  'seats@MatchSeats': matchSeats({ at: [0, 66] }),
  'props@PropChoice': propChoice({ at: [0, -146] }),
  'idle@': autoLayout(
    { at: [0, -262], layout: { spacingX: 26 } },
    {
      'btn_create@': btn('创建好友房', { size: [226, 74], color: 'jade' }),
      'btn_start@': gameBtn({ size: [270, 82], fontSize: 32 }),
      'btn_join@': btn('加入好友房', { size: [226, 74], color: 'jade' }),
    },
  ),
  'btn_cancel@': btn('取消', { at: [0, -262], size: [200, 70], color: 'paper', hidden: true }),
  ...pageBar,
  'btn_dan@': barButton('art://menu-ranks', 3, { iconSize: 42 }),
  'btn_reward@': barButton('art://item-gift', 4, { iconSize: 42 }),
  'btn_share@': barButton('art://glyph-share', 5),
});

/**
 * The joined text serves both as the record of which pictures were shown and as the test for
 * whether there are any. A missing config row counts as no pictures.
 */
const rulePictures = (): string => (D.levelConfig[ENDLESS_ROW]?.rule_img ?? []).join('');
const showRules = () => showForm('c10ttlEndlessMatchRule');

/** Shows the rules to a player who hasn't seen these pictures yet. */
function showRulesOnce(): void {
  const pictures = rulePictures();
  if (!isPopupDue('goldPopUi', pictures)) return;
  markPopupShown('goldPopUi', pictures);
  showRules();
}

/** Start page of the endless game, against any opponent or with a friend. */
@window('ui_c10ttl://c10ttlEndlessMatching', layout)
export class c10ttlEndlessMatching extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);

    UIEventListener.Get(this.btn_start).Click(() => this.startSearch());
    // The cancel button appears in the place of the start button, so a double tap must not press both.
    UIEventListener.withSharedCooldown(this.btn_cancel).Click(() => void withWaitingOverlay(cancelSearch()));
    setClosesForm(this.btn_cancel, true);
    UIEventListener.Get(this.btn_create).Click(() => void withWaitingOverlay(createRoom(), MAX_COVER_SECONDS));
    UIEventListener.Get(this.btn_join).Click(() => showForm('c10ttlJoinBf'));

    UIEventListener.withSharedCooldown(this.btn_back).Click(() => {
      // The button is hidden during a search, but the state of the search itself decides. Hiding
      // the page would otherwise end a running search.
      if (isSearching()) return;
      this.hide();
      showForm('c10ttlStart');
    });
    UIEventListener.Get(this.btn_help).Click(() => {
      // Without rule pictures, the general help page opens instead.
      if (rulePictures()) showRules();
      else showHelp(ENDLESS_HELP_ID);
    });
    UIEventListener.Get(this.btn_setting).Click(() => showForm('c10ttlSetting'));
    UIEventListener.Get(this.btn_dan).Click(() => showForm('c10ttlDanRank'));
    UIEventListener.Get(this.btn_reward).Click(() => showForm('c10ttlDanRewards', SettledRanking.season));
    offerToShare(this.btn_share, this, SHARE.game);
  }

  override reload(): void {
    // The page may still look as it did during an earlier search, so it is reset before anything
    // else.
    this.on_cancel_match();
    const hasFriendRooms = onOffManager.getOnff(OnOffType.C10friends);
    // One switch controls both ways into a friend room. When it is off, only the start button
    // remains in the row.
    this.btn_create.active = this.btn_join.active = hasFriendRooms;
    setGameBtn(this.btn_start, '开始匹配', matchPriceOf(C10TTL_MODE.ENDLESS));
    // Not awaited, so the page can be used before the season arrives.
    void this.showSeason();
    showRulesOnce();
  }

  /**
   * Refreshes only the season text. A full `reload` would show the page as idle even if a search
   * were running.
   */
  override renew(): void {
    void this.showSeason();
  }

  private async showSeason(): Promise<void> {
    // Must be taken before the request, so that a reply arriving after the page was closed or
    // reopened is dropped.
    const isCurrent = this.trackOpening();
    const season = await hub.GC10ttlService.req_dan_season_info();
    if (!season || !isCurrent()) return;
    // The season's end is in seconds and the clock in milliseconds. With an end of 10000 and a
    // clock of 9400000, 600 seconds remain. After the end, the result stays at 0 instead of
    // turning negative.
    const remaining = timeLeft(Math.max(0, season.season_end_time - serverTime.now() / 1000));
    this.season.text = `s${season.season_id}  ${remaining}后赛季结束`;
  }

  private startSearch(): void {
    // Checked before anything changes, so a refusal leaves the page idle.
    if (!canPlayEndless()) return;
    // The page switches first, which removes the start button before the search begins and hides
    // the props, so the choice sent below can't be changed meanwhile.
    this.setSearching(true);
    this.seats.showSearching();
    void searchOpponent(chosenProps());
  }

  private setSearching(isOn: boolean): void {
    this.heading.text = isOn ? '正在匹配' : '无尽对战';
    // These three are shown exactly when the cancel button isn't.
    this.idle.active = this.props.node.active = this.btn_back.active = !isOn;
    this.btn_cancel.active = isOn;
  }

  /** Shows the page as it looks while no search is running. */
  on_cancel_match(): void {
    // Also runs on every `reload`, so it must work when no search took place.
    globalData.endHand();
    this.setSearching(false);
    this.seats.showIdle();
  }

  on_match_suss(match: FoundMatch): void {
    // A match that arrives while the page is hidden isn't drawn here.
    if (this.node.active) showFoundOpponent(this, match);
  }

  /** The connection was dropped, so the message about an opponent may have been lost. */
  @listen_method(EventName.on_sys_login)
  on_sys_login(): void {
    // Without this, the page could go on waiting for a message that never comes. Logins with no
    // search running change nothing.
    if (this.node.active && isSearching()) void withdrawSearch();
  }

  override onPlayHideEnd(): void {
    hub.uiManager.HideFrm('c10ttlEndlessMatchRule', false);
    // A player in a friend room has a `bfID`, and the search state is then left alone. Otherwise
    // no search may outlast the page that shows it.
    if (!globalData.bfID) endSearch();
  }
}
