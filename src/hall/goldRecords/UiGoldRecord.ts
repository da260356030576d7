/*
 * Shows a player's recent hands in coin rooms as a scrolling list, with a button that leads
 * straight into a game. Each opening runs `reload`, which requests the records, drops those whose
 * room is unknown and hands the rest to the list, and `showRecord` then fills one row for each.
 * The layout constants also give the class its typed fields, so a renamed key there has to be
 * renamed in the code that uses it.
 */
import { globalData } from '../../core/state/GlobalData.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import { formatDate } from '../../core/tools/times.ts';
import { pictureAt } from '../../engine/assets/pictures.ts';
import type { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import { roomRow } from '../../services/rooms/roomRows.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../ui/forms/UiFrmBase.ts';
import { group, image, text } from '../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../ui/kit/elements/buttons.ts';
import { dialog } from '../../ui/kit/elements/dialog.ts';
import { emptyNote } from '../../ui/kit/elements/emptyNote.ts';
import { list } from '../../ui/kit/elements/lists.ts';
import { rowCard } from '../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import type { GoldRecord } from './goldRecordService.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    UiGoldRecord: UiGoldRecord;
  }
}

/**
 * The position is the `result` of a record: 0 is a draw, 1 a win and 2 a loss, so the order must
 * not change.
 */
const LOOKS = [
  { word: '平', color: '#8A7C72' },
  { word: '胜', color: '#D8442C' },
  { word: '负', color: '#5A6C9E' },
] as const;

const item = rowCard(
  { size: [760, 72] },
  {
    'result@Label': text('', { at: [-336, 0], font: 'title', fontSize: 34 }),
    'gamename@Label': text('', { at: [-288, 0], anchor: [0, 0.5], fontSize: 26, weight: 700 }),
    'time@Label': text('', { at: [70, 0], fontSize: 22, color: INK.second }),
    'item@Sprite': image('art://item-coin', { at: [214, 0], size: [32, 32] }),
    'itemnum@Label': text('', { at: [240, 0], anchor: [0, 0.5], fontSize: 26, weight: 900 }),
  },
);

const layout = dialog(
  { size: [860, 600], title: '战绩' },
  {
    'scrollView@ListView': list({ at: [0, 10], size: [780, 404], item }),
    'obj_empty@': group({ hidden: true }, { cat: emptyNote('暂无战绩') }),
    'btn_fast@': btn('快速开始', { at: [0, -242], size: [240, 66] }),
    'btnClose@': closeBtn(),
  },
);

/** The last hands that somebody played in coin rooms. */
@window('hall_gold_records://UiGoldRecord', layout)
export class UiGoldRecord extends formOf(layout) {
  /**
   * Runs once when the hiding animation has ended and is then cleared, so it has to be set again
   * for each opening.
   */
  onHideCallBack: (() => void) | null = null;

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    UIEventListener.Get(this.btn_fast).Click(() => {
      // Entering the room isn't awaited: the window hides at once, whatever comes of it.
      void hub.deskManager.checkAndEnterGameByRoomId(hub.deskManager.gethallFastGame());
      this.hide();
    }, AudioName.btnclose);
  }

  override reload(whose?: { target_user_id: number }): void {
    // Without an argument the player's own records are shown.
    void this.showRecords(whose?.target_user_id ?? globalData.myUid);
  }

  private async showRecords(uid: number): Promise<void> {
    const still = this.opening();
    const reply = await hub.goldRecordService.getFightHistory({ target_user_id: uid });
    // The reply may come after this opening has ended, and must not draw over a later one that may
    // be for another player.
    if (!still()) return;
    // Rooms that are gone have no name to show.
    const records = reply?.game_record_list.filter(({ room_id }) => roomRow(room_id)) ?? [];
    // A failed request without a reply also ends up as an empty list, and shows the same note.
    this.obj_empty.active = !records.length;
    this.scrollView.setAdapterV2(records, (node, _index, record) => showRecord(node, record));
  }

  override onPlayHideEnd(): void {
    this.onHideCallBack?.();
    this.onHideCallBack = null;
  }
}

function showRecord(node: Node, { result, room_id, end_time, score, consume_type }: GoldRecord): void {
  const parts = fieldsOf(node, item);
  // A result outside the list, such as 3, is shown as a draw.
  const look = LOOKS[result] ?? LOOKS[0];
  // The `!` relies on `showRecords`, which has already removed the records without a room row.
  const row = roomRow(room_id)!;
  parts.result.text = look.word;
  parts.result.color = parts.itemnum.color = look.color;
  parts.gamename.text = `${row.rulename ?? ''} ${row.roomname ?? ''}`;
  // `end_time` is in seconds, and the date is formatted from milliseconds.
  parts.time.text = formatDate('yyyy/MM/dd   hh:mm:ss', end_time * 1000);
  // The sign is written separately from the amount: -1500 becomes "-" and the formatted 1500,
  // while 0 gets a "+".
  parts.itemnum.text = `${score >= 0 ? '+' : '-'}${dovTools.format(Math.abs(score))}`;
  const isSecond = consume_type === globalData.secondGoldID;
  parts.item.picture = pictureAt(isSecond ? 'art://item-crystal' : 'art://item-coin');
}
