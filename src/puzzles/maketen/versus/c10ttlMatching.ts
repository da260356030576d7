import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { withWaitingOverlay } from '../../../core/tools/withWaitingOverlay.ts';
import type { Node } from '../../../engine/Node.ts';
import { hallBg } from '../../../hall/widgets/HallBgComp.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { dim, screen, title } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { setClosesForm } from '../../../ui/kit/elements/closeOnTap.ts';
import { type FoundMatch, matchSeats, showFoundOpponent } from './MatchSeats.ts';
import { cancelSearch, isSearching, withdrawSearch } from './search.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlMatching: c10ttlMatching;
  }
}

const layout = screen({
  'bg@HallBgComp': hallBg,
  shade: dim(0.35),
  'heading@Label': title('', { at: [0, 236], fontSize: 50 }),
  'seats@MatchSeats': matchSeats({ at: [0, 30] }),
  'btn_cancel@': btn('取消', { at: [0, -200], size: [200, 70], color: 'paper' }),
});

/** Window that is shown while the server searches for an opponent, and then shows the opponent. */
@window('ui_c10ttl://c10ttlMatching', layout)
export class c10ttlMatching extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btn_cancel).Click(() => void withWaitingOverlay(cancelSearch()));
    setClosesForm(this.btn_cancel, true);
  }

  /**
   * If `isChallenge` is true, there is no button to cancel, because an accepted challenge can't be withdrawn any more.
   */
  override reload({ uids }: FoundMatch, isChallenge = false): void {
    this.heading.text = isChallenge ? '准备对战' : '正在匹配';
    this.btn_cancel.active = !isChallenge;
    this.seats.showSearching(uids);
  }

  on_match_suss(match: FoundMatch): void {
    if (this.node.active) showFoundOpponent(this, match);
  }

  /** The connection was dropped, so the message about an opponent may have been lost. */
  @listen_method(EventName.on_sys_login)
  on_sys_login(): void {
    if (!this.node.active) return;
    this.hide();
    if (isSearching()) void withdrawSearch();
  }
}
