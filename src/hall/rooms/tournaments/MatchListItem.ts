/*
 * Shows one tournament as a clickable card with its picture, player count, fee and start.
 * `setData` stores the record and fills the widgets, and must run before the card has anything to
 * show. Afterwards a timer and three events update single parts from the stored record. The
 * widgets also hold state: the dark overlay decides what a click does. The exported `matchCard` is
 * the layout with the button and this component attached.
 */
import { D } from '../../../core/config/D.ts';
import { EventHelper, listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import type { MatchRecord } from '../../../core/wire/matchTypes.ts';
import { Component } from '../../../engine/Component.ts';
import { registerClass } from '../../../engine/registry.ts';
import { Button } from '../../../engine/widgets/Button.ts';
import { hub } from '../../../hub.ts';
import { isMatchCanEnroll } from '../../../services/match/enrolment.ts';
import { feeOf, freeText } from '../../../services/match/entry.ts';
import { getGameID, getMatchTempID, isMatchRegularTime } from '../../../services/match/records.ts';
import { GetMatchStartTime } from '../../../services/match/schedule.ts';
import { showItemIcon } from '../../../services/player/showItemIcon.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { drawBox } from '../../../ui/kit/brush.ts';
import { group, image, setText, text, withComponent } from '../../../ui/kit/elements/basic.ts';
import { badge, RIBBONS } from '../../../ui/kit/elements/marks.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { stamp } from '../../../ui/kit/elements/stamp.ts';
import { type FieldsOf, fieldsOf, type Kids } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { skin } from '../../../ui/kit/skin.ts';
import { animateCard, CARD_SIZE, cardName, showPicture, showServerPicture, strongTextStyle, tagSkin } from './cards.ts';

declare module '../../../ui/kit/layout.ts' {
  interface Kinds {
    MatchListItem: MatchListItem;
  }
}

const PLATE_HEIGHT = 190;

/** Dark overlay for a tournament that has no further start time. */
const darkOverlay = () =>
  skin('match/shade', () => ({
    width: CARD_SIZE[0],
    height: CARD_SIZE[1],
    paint: (canvas, width, height) => drawBox(canvas, 0, 0, width, height, 18, '#12071F', { alpha: 0.62 }),
  }));

const layout = group(
  { size: CARD_SIZE },
  {
    'card@': group(
      {},
      {
        'ground@Sprite': image(tagSkin(1, PLATE_HEIGHT), { size: CARD_SIZE }),
        'picture@Sprite': image(null, { at: [0, 74] }),
        'game@': badge('', 'gold', { at: [0, 180], size: [170, 34] }),
        'name@Label': cardName(-46, 34),
        facts: autoLayout(
          { at: [0, -96], layout: { spacingX: 8, room: CARD_SIZE[0] - 40 } },
          {
            user: image('art://glyph-user', { size: [24, 24], color: '#CFE8DC' }),
            'people@Label': text('', { fontSize: 22, weight: 700, color: '#CFE8DC' }),
            'clock@': image('art://glyph-clock', { size: [24, 24], color: INK.sum }),
            'time@Label': text('', { fontSize: 22, weight: 700, color: INK.sum }),
          },
        ),
        fee: autoLayout(
          { at: [0, -160], layout: { spacingX: 8 } },
          {
            'feeIcon@Sprite': image(null, { size: [44, 44] }),
            'feeText@Label': text('', { fontSize: 32, ...strongTextStyle, color: '#FFF1B0' }),
          },
        ),
        'ribbons@': group(
          { at: [30 - CARD_SIZE[0] / 2, CARD_SIZE[1] / 2 - 66] },
          Object.fromEntries(RIBBONS.map((ribbon, index) => [`${index}`, ribbon])) as Kids,
        ),
        'state@': stamp('已报名', { at: [88, 110], color: 'jade', side: 96 }),
        'Mask@': image(darkOverlay(), { size: CARD_SIZE }),
      },
    ),
  },
);

/** Card of a tournament in the list. */
@registerClass('MatchListItem')
export class MatchListItem extends Component {
  /**
   * Unset until the first `setData`, despite the `!`. The event handlers below test it, because
   * they listen from `onLoad` on.
   */
  private record!: MatchRecord;
  private parts!: FieldsOf<typeof layout>;

  override onLoad(): void {
    EventHelper.listen(this);
    this.schedule(() => this.reMatchShow(), 1);
  }

  override onDestroy(): void {
    EventHelper.unlisten(this);
  }

  setData(record: MatchRecord): void {
    // Compared before `record` is overwritten, otherwise the ids would always match. Filling the
    // card again with the same tournament therefore updates it without playing the animation
    // again.
    const isNewMatch = !this.record || getMatchTempID(this.record) !== getMatchTempID(record);
    this.record = record;
    this.parts = fieldsOf(this.node, layout);
    const { parts } = this;

    this.showPictures(record);
    setText(parts.game, D.gameInfo[getGameID(record)]?.name ?? '');
    parts.name.text = record.match_entry_conf.match_name;
    parts.people.text = `${record.match_template_conf.template.signed_num ?? 0}人`;
    this.showFee(record);
    this.showStart(record);

    UIEventListener.Get(this.node).Click(() => this.open());
    if (isNewMatch) animateCard(parts.card);
  }

  /** Shows when the tournament starts, and whether the player has enrolled for it. */
  private showStart(record: MatchRecord): void {
    const { clock, time, state, Mask } = this.parts;
    const hasSetTime = isMatchRegularTime(record);
    clock.active = hasSetTime;
    time.node.active = hasSetTime;

    // `reMatchShow` sets the time, the overlay and the stamp itself, so nothing else is left to do
    // here. Calling it at once avoids waiting up to a second for the timer.
    if (hasSetTime) {
      this.reMatchShow();
      return;
    }

    // Such a tournament starts whenever enough players have enrolled, so it can't be over for today.
    Mask.active = false;
    // Without a loaded enrolment list, the card counts as not enrolled and hides the stamp.
    const enrolledIds = hub.matchManager.enrollMatchlist?.signed_template_list ?? [];
    state.active = enrolledIds.includes(getMatchTempID(record));
  }

  /** Shows the card's background, its picture, and the ribbon in its corner. */
  private showPictures({ match_entry_conf }: MatchRecord): void {
    const { ground, picture, ribbons } = this.parts;
    // A missing `tag_id` falls back to 1, and a missing `icon_area` to 0. With `icon_area` 2, only
    // the child at index 1 is shown in the loop below.
    const { tag_id = 1, des_banner, icon_area: ribbonNumber = 0 } = match_entry_conf;
    showServerPicture(ground, tagSkin(tag_id, PLATE_HEIGHT), des_banner, [picture.node]);
    showPicture(picture, tag_id, 160);

    // Ribbons are numbered from 1, and 0 means none.
    for (const [index, ribbon] of ribbons.children.entries()) ribbon.active = index + 1 === ribbonNumber;
  }

  private showFee(record: MatchRecord): void {
    const { feeIcon, feeText } = this.parts;
    const fee = feeOf(record);
    feeIcon.node.active = !!fee;

    if (!fee) {
      // `||` rather than `??`, so that an empty text from `freeText` is replaced by the default as
      // well.
      feeText.text = freeText(record) || '免费';
      return;
    }

    feeText.text = `${fee.num}`;
    // Not awaited: the amount is visible immediately, and the icon follows when it is ready.
    void showItemIcon(feeIcon, fee.prop_id);
  }

  /** Updates the fee, because a tournament that accepts several items shows one that the player can afford. */
  @listen_method([EventName.on_bag_itemChange, EventName.on_user_change])
  updateFee(): void {
    if (this.record) this.showFee(this.record);
  }

  @listen_method(EventName.MATCH_ENROLL_TYPE)
  onEnrolled(isEnrolled: boolean, template: number): void {
    // The event reaches every card, so each one compares the template id with its own. For a
    // tournament with a set time, the next tick works out the stamp again from `isMatchCanEnroll`,
    // so the value set here lasts a second at most.
    if (this.record && template === getMatchTempID(this.record)) this.parts.state.active = isEnrolled;
  }

  /** Updates what depends on the time, if the tournament starts at a set time. Called every second. */
  private reMatchShow(): void {
    // Tournaments without a set time are left alone, since their overlay and stamp come from
    // `showStart` and `onEnrolled`.
    if (!isMatchRegularTime(this.record)) return;

    const { time, state, Mask } = this.parts;
    const start = GetMatchStartTime(this.record);
    // An empty start means that no further start is known: the placeholder text appears and the
    // overlay is switched on, which also makes `open` refuse the click.
    time.text = start || '敬请期待';
    Mask.active = !start;
    state.active = !isMatchCanEnroll(this.record);
  }

  private open(): void {
    // Relies on the overlay as the flag for "over for today", so whoever changes when `Mask` is
    // shown also changes which cards can be opened.
    if (this.parts.Mask.active) {
      hub.UiToast.showToast('当天比赛已结束');
      return;
    }
    const templateinfo = this.record;
    showForm('MatchRewardAndDetailWindow', { templateinfo });
  }
}

/**
 * The components are added in two steps, each wrapping the previous layout. `MatchListItem` reads
 * its parts through the inner `layout`, which both wrappers share.
 */
const button = withComponent(layout, 'Button', Button);
export const matchCard = withComponent(button, 'MatchListItem', MatchListItem);
