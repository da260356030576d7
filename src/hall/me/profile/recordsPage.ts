/*
 * Shows a player's recent coin-room hands, with buttons to replay a hand or see its details where
 * its game allows this. `show` stores the uid and starts a load; `renew` repeats it for the same
 * player, also when the error note asks for a retry. A load passes through the states of the note,
 * and its reply is used only if no newer load has begun. Each row then derives its buttons from
 * the record's room, the config tables and the server's time.
 */
import { D } from '../../../core/config/D.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import type { GoldRecord } from '../../../core/wire/hall/coinRooms.ts';
import type { Node } from '../../../engine/Node.ts';
import { trackLatest } from '../../../engine/trackLatest.ts';
import { hub } from '../../../hub.ts';
import { roomRow } from '../../../services/rooms/roomRows.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { answerNote } from '../../../ui/kit/elements/answerNote.ts';
import { group, text } from '../../../ui/kit/elements/basic.ts';
import { btn, roundBtn } from '../../../ui/kit/elements/buttons.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { filterKnownRooms, recordItem, showRecord } from '../../rooms/records/coin/recordItem.ts';
import { startQuickGame } from '../../widgets/startQuickGame.ts';
import type { Page } from './Page.ts';

/**
 * The shared record item is shrunk and moved to the left, which frees the right edge of the row
 * for the two buttons.
 */
const recordRow = group(
  { size: [828, 72] },
  {
    'record@': { ...recordItem, place: { ...recordItem.place, at: [-49, 0], scale: 0.96 } },
    'btn_play@': roundBtn('art://glyph-play', { at: [346, 0], size: [40, 40] }),
    'btn_details@': roundBtn('art://glyph-eye', { at: [390, 0], size: [40, 40] }),
  },
);

export const recordsPage = group(
  { hidden: true },
  {
    'scrollView@ListView': list({ at: [-13, 36], size: [828, 396], item: recordRow }),
    'note@AnswerNote': answerNote('暂无战绩', { at: [0, 40] }),
    tips: text('战绩详情保留七天', { at: [-410, -212], anchor: [0, 0.5], fontSize: 20, color: INK.faded }),
    'btn_fast@': btn('快速开始', { at: [0, -212], size: [240, 66] }),
  },
);

/**
 * Row of `Client_Config` that lists the games whose hands the server stores in detail. `MAX_DETAILS_AGE` is how long it
 * keeps these details, in seconds.
 */
const DETAILS_ROW = 28;
/**
 * Seven days of 86,400 seconds. The text `tips` on the page states the same period, so change both
 * together.
 */
const MAX_DETAILS_AGE = 604_800;

/** Number of this page in the profile, starting at 1. */
const RECORDS_TAB = 3;

/** Lists the latest hands in coin rooms. Those of some games can be replayed. */
export class RecordsPage implements Page {
  private readonly parts;
  /**
   * Kept so that `renew` can load again without arguments.
   */
  private uid = 0;

  constructor(
    readonly node: Node,
    close: () => void,
  ) {
    this.parts = fieldsOf(node, recordsPage);
    this.parts.note.retried.on(() => this.renew());
    UIEventListener.Get(this.parts.btn_fast).Click(() => {
      startQuickGame();
      close();
    });
  }

  /**
   * Without `mustLoad`, the list that is already there stays, and no request is sent.
   */
  show(uid: number, mustLoad: boolean): void {
    if (!mustLoad) return;
    this.uid = uid;
    this.renew();
  }

  renew(): void {
    void this.load();
  }

  private async load(): Promise<void> {
    const { scrollView, note } = this.parts;
    scrollView.expectContent(this.uid);
    note.showState('loading', scrollView.count);

    // Must be called before the request, so that a later load makes this one outdated. Otherwise,
    // a slow reply for one player could replace the list of the next.
    const isCurrent = trackLatest(this.node);
    const reply = await hub.goldRecordService.getFightHistory({ target_user_id: this.uid });
    if (!isCurrent()) return;
    if (!reply) return note.showState('failed', scrollView.count);

    // Copied because `this.uid` can change while the rows are in use; the callback must lead back
    // to the player whose hands are listed.
    const { uid } = this;
    const reopenList = () => showForm('UiUserHome', { uid, subpage_index: RECORDS_TAB });
    const records = filterKnownRooms(reply.game_record_list);
    // Counts the records after filtering, so the note agrees with the rows that are really listed.
    note.showState('loaded', records.length);
    scrollView.show(this.uid, records, (node, record) => showItem(node, record, reopenList));
  }
}

function showItem(node: Node, record: GoldRecord, reopenList: () => void): void {
  const { record: item, btn_play, btn_details } = fieldsOf(node, recordRow);
  showRecord(item, record);
  // A room without a known game gives id 0; if there is no config for it, the button is hidden.
  btn_play.active = !!globalData.getMjconfig(gameOf(record))?.isreplay;
  btn_details.active = hasDetails(record);
  UIEventListener.Get(btn_play).Click(() => hub.deskManager.toGlodGameReplay(record, reopenList));
  UIEventListener.Get(btn_details).Click(() => void hub.recordDetailsManager.data_Details(record));
}

/**
 * Returns 0 for a room that has no row in the config.
 */
const gameOf = ({ room_id }: GoldRecord): number => roomRow(room_id)?.gameid ?? 0;

function hasDetails(record: GoldRecord): boolean {
  const games: number[] = D.Client_Config[DETAILS_ROW]?.globalArry ?? [];
  // The server's time is in milliseconds, but `end_time` is in seconds. A hand that ended exactly
  // 604,800 seconds ago no longer counts as having details. Without the config row, the list of
  // games is empty and no hand has any.
  const secondsSinceEnd = globalData.getServerTime() / 1000 - record.end_time;
  return games.includes(gameOf(record)) && secondsSinceEnd < MAX_DETAILS_AGE;
}
