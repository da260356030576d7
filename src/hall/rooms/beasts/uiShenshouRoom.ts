/*
 * Shows a card for each row of the table `godBeastRoom`, open or closed according to the server's
 * answer. Opening or renewing the window, a retry, a change in the player's bag and the end of a
 * countdown all lead to `showRooms`, which requests the states and updates the cards. Clicks on a
 * card come back through the actions passed in `createCard`: entering hides this window, and
 * explaining shows a tip that stays until the mask around it is clicked.
 */
import { D, rowsOf } from '../../../core/config/D.ts';
import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { isPopupDue, markPopupShown } from '../../../core/records/popupsShown.ts';
import type { GodBeastRoomRow } from '../../../core/state/rooms.ts';
import type { Node } from '../../../engine/Node.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { hub } from '../../../hub.ts';
import { enterBeastRoom } from '../../../services/rooms/beastRooms.ts';
import { NO_SOUND, UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { answerNote } from '../../../ui/kit/elements/answerNote.ts';
import { group, text } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { countDownTo } from '../../../ui/kit/elements/countDownTo.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { RoomCard } from './roomCard.ts';
import { formatClock } from './times.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiShenshouRoom: uiShenshouRoom;
  }
}

/**
 * Row of `helpInfo` with the rules for the divine-beast rooms, used if the config table `godBeastRoom` doesn't name
 * another row.
 */
const DEFAULT_RULES = 8008;
const FADE_SECONDS = 0.25;

/**
 * `mask` is far larger than the dialog, so that clicks outside the dialog close the tip too.
 */
const layout = dialog(
  { size: [1160, 620], title: '神兽宝藏' },
  {
    'rooms@': autoLayout({ at: [0, 14], layout: { spacingX: 16 } }, {}),
    'note@AnswerNote': answerNote('', { at: [0, 14] }),
    'btn_record@': btn('开启记录', { at: [-110, -242], size: [190, 62], color: 'paper', icon: 'art://glyph-record' }),
    'btn_rule@': btn('玩法规则', { at: [110, -242], size: [190, 62], color: 'paper', icon: 'art://glyph-help' }),
    'mask@': group({ size: [6000, 4000], hidden: true }, {}),
    'tips@': darkPanel(
      { size: [300, 104], hidden: true },
      { 'words@Label': text('', { size: [270, 84], fit: 'wrap', fontSize: 22, color: INK.cream }) },
    ),
    'btnClose@': closeBtn(),
  },
);

/** The divine-beast rooms, which open for a limited time to players with the right keys. */
@window('ui_shenshou://uiShenshouRoom', layout)
export class uiShenshouRoom extends formOf(layout) {
  /**
   * Cards by the position of their room in the config table. They are created when first needed
   * and then reused.
   */
  private cards: RoomCard[] = [];

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.mask).Click(() => this.hideTips(), NO_SOUND);
    UIEventListener.Get(this.btn_record).Click(() => {
      showForm('uiShenshouRecord');
    });
    UIEventListener.Get(this.btn_rule).Click(() => this.showRule());
    this.note.retried.on(() => void this.showRooms());
  }

  override reload(): void {
    // Clears what an earlier opening may have left behind. The tip disappears at once here,
    // without fading.
    this.mask.active = this.tips.active = false;
    // Hidden cards don't count as content in `showRooms`, so a failure right after opening is
    // reported as one without rooms.
    for (const { node } of this.cards) node.active = false;
    this.note.showState('loading', false);
    void this.showRooms();
  }

  override renew(): void {
    void this.showRooms();
  }

  private async showRooms(): Promise<void> {
    // Taken before the request, so that an answer that is no longer wanted doesn't touch the
    // cards.
    const isCurrent = this.trackOpening();
    const response = await hub.shenshouService.getShenshouRoomList();
    if (!isCurrent()) return;

    // When a later update fails, the cards from the previous answer are still visible and count as
    // rooms.
    const hasRooms = !!response || this.cards.some(({ node }) => node.active);
    this.note.showState(response ? 'loaded' : 'failed', hasRooms);
    if (!response) return;

    for (const [index, room] of rowsOf(D.godBeastRoom).entries()) {
      // A room that is missing from the answer is treated as closed, like one whose `active` isn't
      // 1.
      const state = response.data[room.roomid];
      this.showRoom(room, index, state?.active === 1 ? state.expire_at : null);
    }

    // Reached after a successful answer, so the rules don't open over a failed window.
    this.showRuleOnFirstVisit();
  }

  /** Shows a room's card. `closingTime` is in seconds, and null if the room isn't open. */
  private showRoom(room: GodBeastRoomRow, index: number, closingTime: number | null): void {
    // Creates the card at the first answer. Later ones update the same card, so its click handlers
    // aren't attached twice.
    this.cards[index] ??= this.createCard();
    const card = this.cards[index];
    card.node.active = true;
    card.show(room, index, closingTime !== null);
    if (closingTime === null) return;

    // The countdown writes into the label that `show` has just made visible. The request at its
    // end is sent one second later, not at once.
    countDownTo(this, card.parts.time, closingTime, {
      write: (secondsLeft) => `${formatClock(secondsLeft)}后关闭`,
      // The room closes at the end of the countdown, so load the state of the rooms again.
      done: () => this.scheduleOnce(() => void this.showRooms(), 1),
    });
  }

  private createCard(): RoomCard {
    return new RoomCard(this.rooms, {
      enter: (room) => this.enter(room),
      explain: (room, card) => this.showTips(room, card),
    });
  }

  private showRuleOnFirstVisit(): void {
    if (!isPopupDue('gamePopUi', 'uiShenshouRoom')) return;
    // `showRooms` runs again at each update, and without this mark the rules could open each time.
    markPopupShown('gamePopUi', 'uiShenshouRoom');
    this.showRule();
  }

  private enter(room: GodBeastRoomRow): void {
    // The invitation to choose a room is over once one is entered, so the window is hidden before
    // the room is opened.
    this.hide();
    enterBeastRoom(room);
  }

  private showRule(): void {
    // The last row of the table decides which page is used. The default covers an empty table as
    // well as a row without `helpinfo`.
    const helpPage = D.helpInfo[rowsOf(D.godBeastRoom).at(-1)?.helpinfo ?? DEFAULT_RULES];
    if (!helpPage) return;
    const { title, content: url } = helpPage;
    showForm('uiShenshouRule', { title, url });
  }

  private showTips({ keyinfo = '' }: GodBeastRoomRow, card: Node): void {
    this.words.text = keyinfo;
    // The card's position is relative to `rooms`, so the offset of `rooms` is added to place the
    // tip at the card. The height is the same for all cards.
    this.tips.setPosition(card.x + this.rooms.x, 26);
    this.mask.active = true;
    this.tips.active = true;

    // A fade-out from `hideTips` may still be running and would work against the fade-in.
    stopTweens(this.tips);
    this.tips.opacity = 0;
    tween(this.tips).to(FADE_SECONDS, { opacity: 255 }).start();
  }

  private hideTips(): void {
    // The mask goes at once, so it doesn't catch clicks during the fade. The tip itself stays
    // active with an opacity of 0.
    this.mask.active = false;
    stopTweens(this.tips);
    tween(this.tips).to(FADE_SECONDS, { opacity: 0 }).start();
  }

  /** Updates the rooms after the player has received a key, or used keys to open a room. */
  @listen_method(EventName.on_bag_itemChange)
  on_propChange(): void {
    // The event can also arrive while the window is hidden, and then no request is needed.
    if (this.node.active) void this.showRooms();
  }
}
