import { globalData } from '../../../core/state/GlobalData.ts';
import { tableData } from '../../../core/state/openTable.ts';
import { dovTools } from '../../../core/tools/DovTools.ts';
import type { Node } from '../../../engine/Node.ts';
import { textWidth } from '../../../engine/text/measure.ts';
import { tween } from '../../../engine/tween.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { formatSigned } from '../../../table/coins/amounts.ts';
import type { FlowLine } from '../../../table/flow/flow.ts';
import { scoreColor } from '../../../table/flow/paymentWords.ts';
import { mjTools } from '../../../table/mjTools.ts';
import type { Seat } from '../../../table/protocol/seats.ts';
import { NO_SOUND, UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { group, text } from '../../../ui/kit/elements/basic.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { darkPanel, rowCard } from '../../../ui/kit/elements/surfaces.ts';
import { buildNode, fieldsOf, type NodeProps } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import type { ListView } from '../../../ui/list/ListView.ts';
import { battleData } from '../battleData.ts';

const SEAT_NAMES = ['自家', '下家', '对家', '上家'];
const NAME_STYLE = { fontSize: 24, weight: 700 } as const;
/** Width of everything in a row except the name of the win. Tapping a name that is cut off shows it in full. */
const NUMBERS_WIDTH = 400;
const [FACTOR_X, SUM_X, PAYER_X] = [-318, -200, -20];
/** How long the full name is shown, in seconds. */
const NAME_SECONDS = 2;

/** Layout of a row in the list of payments. The numbers are aligned to the right edge, whatever the width. */
function rowLayout(width: number) {
  const left = 20 - width / 2;
  const right = width / 2;
  const nameWidth = width - NUMBERS_WIDTH;

  return rowCard(
    { size: [width, 56] },
    {
      'huname@Label': text('', {
        at: [left, 0],
        size: [nameWidth, 32],
        anchor: [0, 0.5],
        align: 'left',
        fit: 'cut',
        ...NAME_STYLE,
      }),
      'beinum@Label': text('', { at: [right + FACTOR_X, 0], fontSize: 22 }),
      'score@Label': text('', { at: [right + SUM_X, 0], fontSize: 26, weight: 900 }),
      'dir@Label': text('', {
        at: [right + PAYER_X, 0],
        size: [120, 30],
        anchor: [1, 0.5],
        fontSize: 20,
        fit: 'shrink',
        align: 'right',
      }),
      // Reacts to taps on the name.
      'touch@': group({ at: [left + nameWidth / 2, 0], size: [nameWidth, 56] }, {}),
    },
  );
}
/** For looking up the parts of a row, which are the same for any width. */
const rowTemplate = rowLayout(NUMBERS_WIDTH);

/** List of what the player has won and paid in a hand, the newest first. */
export const flowList = (place: NodeProps & { size: readonly [width: number, height: number] }) =>
  list({ ...place, item: rowLayout(place.size[0]), gap: 8 });

export const ownPayments = (): readonly FlowLine[] => tableData(battleData).Score_details[globalData.mySite] ?? [];

/** The multiplier of a payment as text; empty if it has none. */
export const factorText = ({ beishu }: FlowLine): string => (beishu ? `${dovTools.format(beishu)}番` : '');

export function showPayments(view: ListView, lines: readonly FlowLine[]): void {
  view.show('payments', lines, (node, line) => {
    const { detail, score, from } = line;
    const { touch, ...labels } = fieldsOf(node, rowTemplate);
    const payerNames = from.map((site: Seat) => SEAT_NAMES[mjTools.site_2_index(site)] ?? '');

    labels.huname.text = detail;
    labels.beinum.text = factorText(line);
    labels.score.text = formatSigned(score);
    labels.dir.text = payerNames.join(' ');
    for (const label of Object.values(labels)) label.color = scoreColor(score);

    // Only a name that is cut off reacts to taps.
    touch.active = nameWidth(detail) > transformOf(touch).width;
    UIEventListener.Get(touch).Click(() => showFullName(view, node, detail), NO_SOUND);
  });
}

/** The width that a name takes if it isn't cut off. */
const nameWidth = (name: string) =>
  textWidth(name, { font: 'text', weight: NAME_STYLE.weight, size: NAME_STYLE.fontSize, spacing: 0 });

/** Name of the node that shows the name of a win in full. */
const FULL_NAME = 'whole';

/** Shows a name in full above its row, so that the finger doesn't hide it. Scrolling the list removes it. */
function showFullName({ node: list, scrollView }: ListView, node: Node, words: string): void {
  list.child(FULL_NAME)?.destroy();

  const { x, y } = list.toLocal(node.worldPosition);
  const label = text(words, { ...NAME_STYLE, color: INK.cream });
  const bubble = darkPanel({ at: [x, y + 52], size: [nameWidth(words) + 32, 46] }, { words: label });
  const nameBubble = buildNode(bubble, FULL_NAME, list);

  const stopListening = scrollView!.scrolled.on(() => removeBubble());
  const removeBubble = () => {
    stopListening();
    nameBubble.destroy();
  };
  tween(nameBubble).delay(NAME_SECONDS).call(removeBubble).start();
}
