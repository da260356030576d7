/*
 * Shows a small card beside a player's seat with their name, results, dan and charm, and below
 * these either emotes to send or items to throw. Each opening first fills the card from local data
 * and clears what belonged to the player before. Separate requests then add the rest, and each
 * drops its reply if the card has moved on in the meantime. Sending an emote or throwing an item
 * closes the card.
 */
import { listen_method } from '../../core/events/EventHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import type { Node } from '../../engine/Node.ts';
import { Button } from '../../engine/widgets/Button.ts';
import { danTag } from '../../hall/rooms/dan/danBadge.ts';
import { hub } from '../../hub.ts';
import type { UserChange } from '../../services/player/UserData.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { group, screen, text } from '../../ui/kit/elements/basic.ts';
import { closeOnTap } from '../../ui/kit/elements/closeOnTap.ts';
import { nick } from '../../ui/kit/elements/nick.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { scroll } from '../../ui/kit/elements/scroll.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { INK } from '../../ui/kit/palette.ts';
import { emoteGrid, emoteName } from '../chat/emotes.ts';
import { emoteRecord, sendQuickChat } from '../chat/quickChat.ts';
import type { View } from '../protocol/seats.ts';
import { atSeat, cardPosition } from '../screens/SeatPlace.ts';
import { nameAtTable } from './playerProfile.ts';
import { currentRule, loadPlayerRecord } from './playerRecord.ts';
import { showDanOf } from './showDanOf.ts';
import { addThrowableItems } from './thingCell.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigameuserinfoSimple: uigameuserinfoSimple;
  }
}

/**
 * Used for both the panel and its position, so that the card is placed by its real size.
 */
const CARD_SIZE = [390, 350] as const;
const EMOTE_GRID = { columns: 4, rows: 2, columnWidth: 88, rowHeight: 92, emoteSize: 76 };

/**
 * Four item cells of width 82 with three gaps of 8 fill the list's width of 352 exactly, as do the
 * four emote columns of 88.
 */
const layout = screen({
  'root@': closeOnTap(group({ size: [2600, 1500] }, {})),
  'seat@AtSeat': atSeat(0, {
    'card@': darkPanel(
      { size: CARD_SIZE, radius: 18 },
      {
        'lb_name@Label': nick(366, { at: [0, 146], fontSize: 26, weight: 700, color: INK.cream }),
        'lb_record@Label': text('', { at: [0, 114], fontSize: 20, color: INK.sum }),
        'danInfo@': danTag({ at: [-126, 88], hidden: true }),
        'lb_charm@Label': text('', { at: [0, 88], fontSize: 20, color: '#FF9AB8' }),
        'things@ScrollView': scroll(
          { at: [0, -40], size: [352, 210], flow: 0 },
          { 'face_list@': autoLayout({ size: [352, 0], layout: { kind: 'grid', spacingX: 8, spacingY: 8 } }, {}) },
        ),
        'bqScv@': emoteGrid(EMOTE_GRID, { at: [0, -40] }),
      },
    ),
  }),
});

/**
 * Short profile of a player at the table, with the items that can be thrown at them. The profile of the player
 * themselves offers emotes instead.
 */
@window('ui_game_base://uigameuserinfoSimple', layout)
export class uigameuserinfoSimple extends formOf(layout) {
  /**
   * The player on the card, or 0 before the first opening. Charm is looked up by this id, so it
   * has to be set before showCharm runs.
   */
  private uid = 0;

  /**
   * The emote buttons are set up once and stay for all openings. A picture's position among the
   * children is the index by which its emote is sent.
   */
  override init(node: Node): void {
    super.init(node);
    for (const [index, picture] of this.bqScv.children.entries()) {
      picture.addComponent(Button);
      UIEventListener.Get(picture).Click(() => this.sendEmote(index));
    }
  }

  override reload({ uid, idx: view }: { uid: number; idx: View }): void {
    // Written this way round, the check also turns away undefined and NaN.
    if (!(uid > 0)) return;

    // The card opens next to the player.
    this.uid = uid;
    this.seat.view = view;
    this.seat.align();
    this.card.setPosition(...cardPosition(view, CARD_SIZE));

    // Show what is already known, and clear the rest.
    this.lb_name.text = nameAtTable(hub.userManager.getLocalUserData(uid));
    // Without this, the last player's results would stay if the new request fails or finds none.
    this.lb_record.text = '';
    this.face_list.removeChildren();
    this.things.scrollToTop();
    this.showCharm();

    // The player's own profile has emotes. Other players' profiles have items to throw, which are loaded below.
    const isOwn = uid === globalData.myUid;
    // Emotes and items take up the same place. For the player's own card the item list was emptied
    // above and isn't filled again, so the two don't overlap.
    this.bqScv.active = isOwn;

    const isCurrent = this.trackOpening();
    void this.showRecord(uid);
    void showDanOf(this.danInfo, uid, isCurrent);
    if (!isOwn) {
      // Runs only after the server has accepted the throw; a refused one leaves the card open.
      const target = { uid, noMoneyText: '货币不足', onThrown: () => this.hide() };
      void addThrowableItems(this.face_list, target, isCurrent);
    }
  }

  private showCharm(): void {
    this.lb_charm.text = `魅力 ${dovTools.format(hub.userManager.getLocalUserData(this.uid).charm, 1)}`;
  }

  /**
   * Loads the player's data and results side by side and shows them together, so the slower reply
   * decides when the card is updated.
   */
  private async showRecord(uid: number): Promise<void> {
    const isCurrent = this.trackOpening();
    const [baseInfo, record] = await Promise.all([
      hub.userManager.getUserBaseInfo({ target_user_id: uid }, 0),
      loadPlayerRecord(uid, currentRule()),
    ]);
    if (!isCurrent()) return;

    this.lb_name.text = nameAtTable(baseInfo);
    this.showCharm();
    // Null (no results) and undefined (failed request) both leave the line empty. 20 hands and a
    // rate of 45% give 对局 20   胜率 45%.
    if (record) this.lb_record.text = `对局 ${record.hands}   胜率 ${record.winRate}`;
  }

  /**
   * Passes the same record to the chat and to the listeners of the event, then closes the card.
   */
  private sendEmote(index: number): void {
    const record = emoteRecord(index, emoteName(index));
    sendQuickChat(record);
    eventMananger.sendEvent(EventName.quickchat_gamegold, [record]);
    this.hide();
  }

  @listen_method(EventName.on_user_change)
  onUserChange({ uid, prop }: UserChange): void {
    // The charm is read again from the local user data, not from the event. A hidden card can skip
    // this, because reload shows the charm anew.
    if (uid === this.uid && prop === 'charm' && this.node.active) this.showCharm();
  }
}
