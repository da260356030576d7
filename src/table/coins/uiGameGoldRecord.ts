/*
 * Shows a table of scores with the players in a fixed row on top and one scrolling row for each
 * hand. `reload` fills both from one record, whose lists are matched by position alone: the second
 * score of a hand belongs to the second id in `user_list`. The record holds only ids, so names and
 * heads are looked up in the global state.
 */
import { globalData } from '../../core/state/GlobalData.ts';
import type { HallReply } from '../../core/wire/hallMessages.ts';
import type { Node } from '../../engine/Node.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { showHead } from '../../services/player/showPlayer.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../ui/forms/UiFrmBase.ts';
import { group, image, text } from '../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../ui/kit/elements/buttons.ts';
import { dialog } from '../../ui/kit/elements/dialog.ts';
import { emptyNote } from '../../ui/kit/elements/emptyNote.ts';
import { list } from '../../ui/kit/elements/lists.ts';
import { nick } from '../../ui/kit/elements/nick.ts';
import { numberedKids } from '../../ui/kit/elements/rows.ts';
import { rowCard } from '../../ui/kit/elements/surfaces.ts';
import { buildNode, fieldsOf } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { formatSigned } from './amounts.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiGameGoldRecord: uiGameGoldRecord;
  }
}

const SEAT_COUNT = 4;
const WIDTH = 900;
/** Position of the first column, and distance to the next one. Scores are placed below their player. */
const FIRST_COLUMN = -222;
/**
 * The columns lie at -222, -36, 150 and 336. The players and the scores must both use these
 * constants, or they no longer line up.
 */
const COLUMN_STEP = 186;

const userCell = group(
  {},
  {
    'imgHead@Sprite': image('art://face-01', { at: [-54, 0], size: [60, 60] }),
    'nick@Label': nick(112, { at: [-18, 13], anchor: [0, 0.5], fontSize: 20, weight: 700 }),
    'uid@Label': text('', {
      at: [34, -15],
      size: [104, 24],
      fontSize: 20,
      color: INK.second,
      fit: 'shrink',
      align: 'left',
    }),
  },
);

const handRow = rowCard(
  { size: [WIDTH, 60] },
  {
    'round_count@Label': text('', { at: [-380, 0], fontSize: 22, color: INK.second }),
    'scores@': numberedKids(SEAT_COUNT, () => text('', { fontSize: 26, weight: 900 }), {
      at: [FIRST_COLUMN, 0],
      step: [COLUMN_STEP, 0],
    }),
  },
);

const layout = dialog(
  { size: [980, 600], title: '本桌战绩' },
  {
    'user_content@': numberedKids(SEAT_COUNT, () => group({}, {}), { at: [FIRST_COLUMN, 168], step: [COLUMN_STEP, 0] }),
    'score_content@ListView': list({ at: [0, -76], size: [WIDTH, 400], item: handRow }),
    'empty@': group({ at: [0, -70], hidden: true }, { cat: emptyNote('暂无已结束的牌局') }),
    'btnClose@': closeBtn(),
  },
);

type DeskRecord = HallReply<'getDeskScores'>;

/** Lists what the players have won and lost in each hand at this desk. */
@window('ui_game_base://uiGameGoldRecord', layout)
export class uiGameGoldRecord extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
  }

  override reload(record: DeskRecord | null): void {
    // Without a record both lists are empty, so the note appears and no players are added.
    const { user_list: users = [], score_list: hands = [] } = record ?? {};
    this.empty.active = !hands.length;

    for (const [column, place] of this.user_content.children.entries()) {
      // The places survive between calls, so the old cell is removed before a new one is built.
      // Columns without a player stay empty.
      place.removeChildren();
      if (column < users.length) addUser(place, users[column]!);
    }

    this.score_content.show('hands', hands, (node, scores, index) => showHand(node, index, scores));
  }
}

/** Adds a player above a column. For players who have left, only the id is known. */
function addUser(parent: Node, uid: number): void {
  const cell = fieldsOf(buildNode(userCell, 'user', parent), userCell);
  const player = globalData.getPlayerByUID(uid);
  // An empty name is replaced as well, not just a missing player.
  cell.nick.text = player?.nick || '已离开';
  cell.uid.text = String(uid);
  void showHead(cell.imgHead, player?.head);
}

function showHand(rowNode: Node, index: number, scores: { score: number }[]): void {
  const row = fieldsOf(rowNode, handRow);
  row.round_count.text = `第${index + 1}局`;

  for (const [column, scoreNode] of row.scores.children.entries()) {
    // Only a missing score hides its label. A score of 0 is shown, in the same colour as a loss.
    // The label is switched in both directions, since a row may have shown another hand before.
    const score = scores[column]?.score;
    scoreNode.active = score !== undefined;
    if (score === undefined) continue;
    const color = score > 0 ? '#E0701A' : '#5A6C9E';
    scoreNode.ensureComponent(Label).assign({ text: formatSigned(score), color });
  }
}
