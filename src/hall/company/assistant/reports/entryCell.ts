/*
 * Builds one cell that can stand for either kind of row, and fills it from an entry. The heading
 * and the card of a hand lie in the same place; `showEntry` switches one on and the other off,
 * then leaves the rest to `showHead` or `showGame`. The button on a card leads to `replay`, which
 * also passes on how to get back to the list.
 */
import { D, rowsOf } from '../../../../core/config/D.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import { formatDate } from '../../../../core/tools/times.ts';
import type { AssistantGameRecord } from '../../../../core/wire/hall/assistants.ts';
import type { Node } from '../../../../engine/Node.ts';
import { hub } from '../../../../hub.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../../ui/forms/showForm.ts';
import { group, image, leftAligned, text } from '../../../../ui/kit/elements/basic.ts';
import { roundBtn } from '../../../../ui/kit/elements/buttons.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { rowCard } from '../../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { showFittedPicture } from '../../../widgets/showFittedPicture.ts';
import { type Entry, outcomeOf } from './games.ts';

/**
 * Matches the width of the list in `UiAssistantRecord`, so that a card spans the whole row.
 */
const SIZE = [832, 68] as const;
/**
 * Also the box into which `showHead` fits the portrait.
 */
const HEAD_SIZE = [60, 60] as const;

/** Row in the list of hands played by assistants: either the heading for an assistant, or one of her hands. */
export const entryCell = group(
  { size: SIZE },
  {
    'assistant@': group(
      {},
      {
        'head@Sprite': image(null, { at: [-380, 0], size: HEAD_SIZE }),
        who: autoLayout(
          { at: [-336, 0], anchor: [0, 0.5], layout: { spacingX: 26 } },
          {
            'name@Label': text('', { font: 'title', fontSize: 30 }),
            'star@Label': text('', { fontSize: 22, weight: 700, color: '#B86412' }),
          },
        ),
      },
    ),
    'bg@': rowCard(
      { size: SIZE },
      {
        'result@Label': text('', { at: [-374, 0], font: 'title', fontSize: 32 }),
        'time@Label': text('', { at: [-330, 0], anchor: [0, 0.5], fontSize: 22, color: INK.second }),
        coin: image('art://item-coin', { at: [196, 0], size: [30, 30] }),
        'num@Label': text('', { at: [218, 0], ...leftAligned(130, 36), fontSize: 26, weight: 700 }),
        'btn_huifang@': roundBtn('art://glyph-play', { at: [378, 0], size: [48, 48] }),
      },
    ),
  },
);

/** `stars` contains the number of stars by kind of assistant. */
export function showEntry(node: Node, entry: Entry, stars: Record<number, number>): void {
  const { assistant, bg } = fieldsOf(node, entryCell);
  // Both parts are set each time, so a cell that has shown a heading can be filled with a hand,
  // and the other way round.
  assistant.active = 'kind' in entry;
  bg.active = 'game' in entry;
  if ('kind' in entry) showHead(node, entry.kind, stars[entry.kind] ?? 0);
  else showGame(node, entry.game);
}

function showHead(node: Node, kind: number, stars: number): void {
  const { head, name, star } = fieldsOf(node, entryCell);
  // A kind without a row in the table still gets its heading, with an empty name.
  const row = D.assistant[kind];
  void showFittedPicture(head, row?.headShow, HEAD_SIZE);
  name.text = row?.name ?? '';
  // 0 also stands for an unknown number, as when the assistants couldn't be loaded. It leaves the
  // label empty, while 3 gives "3星".
  star.text = stars ? `${stars}星` : '';
}

function showGame(node: Node, game: AssistantGameRecord): void {
  const { result, time, num, btn_huifang: replayButton } = fieldsOf(node, entryCell);
  // The sign comes from the outcome, not straight from the record: result 2 with 900 coins is
  // shown as "败" and "-900".
  const { word, amount, color } = outcomeOf(game);
  result.text = word;
  num.text = amount;
  result.color = num.color = color;

  // Records hold seconds, but the formatter is given milliseconds.
  const timeText = (seconds: number) => formatDate('yyyy/MM/dd hh:mm:ss', seconds * 1000);
  time.text = `${timeText(game.start_time)}-${timeText(game.end_time)}`;

  // A game without a config counts as one that can't be replayed, and so does a hand whose
  // `desk_id` is 0.
  const canBeReplayed = game.desk_id > 0 && !!globalData.getMjconfig(game.game_id)?.isreplay;
  replayButton.active = canBeReplayed;
  UIEventListener.Get(replayButton).Click(() => replay(game));
}

/** The record doesn't contain the room, so the first room of the game is used. */
function replay({ game_id, desk_id, end_time, a_id, assistant_id }: AssistantGameRecord): void {
  const room = rowsOf(D.roomRule).find(({ gameid }) => gameid === game_id);
  // Uses the assistant of the replayed hand, so her group is on top afterwards even if the list
  // was opened for another one.
  const reopenList = () => showForm('UiAssistantRecord', { assistant_id });
  // Without a room for this game in the table, a tap has no effect.
  if (room) hub.deskManager.toGlodGameReplay({ room_id: room.roomid, desk_id, end_time, a_id }, reopenList);
}
