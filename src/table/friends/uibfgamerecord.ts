import type { Node } from '../../engine/Node.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { showCells } from '../../services/friends/scoreCells.ts';
import { showPlayer } from '../../services/player/showPlayer.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../ui/forms/UiFrmBase.ts';
import { text } from '../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../ui/kit/elements/buttons.ts';
import { dialog } from '../../ui/kit/elements/dialog.ts';
import { list } from '../../ui/kit/elements/lists.ts';
import { nick } from '../../ui/kit/elements/nick.ts';
import { numberedKids } from '../../ui/kit/elements/rows.ts';
import { rowCard } from '../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uibfgamerecord: uibfgamerecord;
  }
}

const SEAT_COUNT = 4;
const COLUMN_LAYOUT = { at: [-150, 0], step: [150, 0] } as const;

/** Name of a player, above the column with their scores. */
const playerName = nick(142, { fontSize: 22, weight: 700, color: INK.second });

const item = rowCard(
  { size: [740, 60] },
  {
    'round_count@Label': text('', { at: [-310, 0], fontSize: 24, weight: 700, color: INK.second }),
    'scores@': numberedKids(SEAT_COUNT, () => text('', { fontSize: 26, weight: 700 }), COLUMN_LAYOUT),
  },
);

const layout = dialog(
  { size: [840, 560], title: '对局记录' },
  {
    'players@': numberedKids(SEAT_COUNT, () => playerName, {
      ...COLUMN_LAYOUT,
      at: [-150, 176],
    }),
    'content@ListView': list({ at: [0, -54], size: [748, 404], item }),
    'btnClose@': closeBtn(),
  },
);

interface RoomRecord {
  /** For each seat, the player's score in every hand so far, in hundredths of a point. */
  list: { user_id: number; score: number[] }[];
}

/** Window that lists what the players have won and lost in each hand of the friend room. */
@window('ui_bf_table://uibfgamerecord', layout)
export class uibfgamerecord extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
  }

  /** Shows a column for each player and a row for each hand. */
  override reload({ list: players }: RoomRecord): void {
    for (const [index, nameNode] of this.players.children.entries()) {
      const uid = players[index]?.user_id;
      nameNode.active = !!uid;
      if (uid) void showPlayer(uid, { name: nameNode.ensureComponent(Label) });
    }

    const handCount = players[0]?.score.length ?? 0;
    const handIndexes = Array.from({ length: handCount }, (_, index) => index);
    this.content.show('hands', handIndexes, (rowNode, handIndex) => showHand(rowNode, handIndex, players));
  }
}

/** Shows in a row what each player has won or lost in a hand. */
function showHand(rowNode: Node, handIndex: number, players: RoomRecord['list']): void {
  const { round_count, scores } = fieldsOf(rowNode, item);
  round_count.text = `第${handIndex + 1}局`;

  // An empty seat has no score.
  const handScores = players.map(({ user_id, score }) => (user_id ? score[handIndex] : undefined));
  showCells(scores, handScores);
}
