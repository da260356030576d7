/*
 * Slides in a panel with the town's notices, which are kept by the town manager and not by this
 * window. Opening draws what the manager has and requests the list only if it was never loaded,
 * while a retry or renewal requests it in any case. The event for new notices redraws the list
 * while the window is open. Notices are marked as read both on opening and on sliding out, and
 * responding to one starts a visit and closes the panel.
 */
import { listen_method } from '../../../core/events/EventHelper.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { answerNote } from '../../../ui/kit/elements/answerNote.ts';
import { group, screen } from '../../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { closeOnTapOutside } from '../../../ui/kit/elements/closeOnTap.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { panel } from '../../../ui/kit/elements/surfaces.ts';
import { EVENT_TOWN, NO_NEW_NOTICE, type TownAction } from '../rules/kinds.ts';
import { slidingOf } from '../shared/SlidingForm.ts';
import { noticeRow, showNotice } from './noticeRow.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiTownNotice: UiTownNotice;
  }
}

const WIDTH = 668;

const layout = screen({
  ground: closeOnTapOutside(group({ size: [2600, 1500] }, {})),
  right: group(
    { size: [0, 0], at: [640, 0], edge: { right: 0 } },
    {
      'root@': panel(
        { size: [WIDTH, 668], at: [-WIDTH / 2 - 16, 0], title: '小镇动态' },
        {
          'notices@ListView': list({ at: [-4, -31], size: [600, 548], item: noticeRow }),
          'note@AnswerNote': answerNote('还没有人来过', { at: [-4, -31] }),
          'closeBtn@': closeBtn(),
        },
      ),
    },
  ),
});

/**
 * Lists attacks, raids and visits by other players in the player's own town, with buttons to strike back or visit them.
 */
@window('ui_town_lists://UiTownNotice', layout)
export class UiTownNotice extends slidingOf(layout) {
  /**
   * The panel's left edge is at -16 - 668 = -684 relative to its group. A shift by 768 moves it to
   * 84, so no part of the panel remains on the inner side.
   */
  protected override hiddenOffset = { x: WIDTH + 100, y: 0, z: 0 };

  override init(node: Node): void {
    super.init(node);
    this.note.retried.on(() => void this.fetch());
    UIEventListener.Get(this.closeBtn).Click(() => this.closeDlg(), AudioName.btnclose);
  }

  override reload(): void {
    this.setNoticeList();
    // Once loaded, the list is kept up to date through the event, so opening the window again
    // costs no request.
    if (!hub.townBaseManager.isReqNotice) void this.fetch();
    markNoticesSeen();
  }

  protected override onSlideOut(): void {
    // Covers the notices that arrived while the window was open, after the marking in `reload`.
    markNoticesSeen();
  }

  override renew(): void {
    void this.fetch();
  }

  private async fetch(): Promise<void> {
    const isCurrent = this.trackOpening();
    const response = await hub.townBaseManager.askNotices({ showsRefusal: true });
    if (!isCurrent()) return;
    // On failure, the notices already held stay in the list, and their number tells the note
    // whether there is anything to see.
    if (response) this.setNoticeList();
    else this.note.showState('failed', hub.townBaseManager.noticeLst.length);
  }

  /**
   * Runs on the event as well as by direct calls, so it reads everything from the manager and
   * takes no arguments.
   */
  @listen_method(EventName.on_town_notice)
  setNoticeList(): void {
    const { noticeLst, isReqNotice: isLoaded } = hub.townBaseManager;
    this.note.showState(isLoaded ? 'loaded' : 'loading', noticeLst.length);
    const enterTown = (action: TownAction, uid: number) => this.enterTown(action, uid);
    this.notices.show('notices', noticeLst, (node, notice) => showNotice(node, notice, enterTown));
  }

  private enterTown(action: TownAction, uid: number): void {
    // While `aniIng` is set, a tap on a row's button is dropped, and neither the visit nor the
    // closing starts.
    if (this.aniIng) return;
    void hub.townBaseManager.enterOtherTown(action, uid);
    this.closeDlg();
  }
}

/** Hides the red dot of the button that opens this list. Only newer notices show the dot again. */
function markNoticesSeen(): void {
  hub.townBaseManager.markNoticesRead();
  eventMananger.sendEvent(EventName.on_town_event, EVENT_TOWN.TONW_NOTICE_CHANGE, NO_NEW_NOTICE);
}
