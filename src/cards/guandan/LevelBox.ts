/*
 * Builds a small panel with two rows, the player's own team above the other, and fills it from the
 * board. The constructor builds the node once, hidden; each `align` then sets its visibility and
 * both texts from the board alone, so calls can be repeated in any order.
 */
import { text } from '../../ui/kit/elements/basic.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { buildNode, type FieldsOf, fieldsOf } from '../../ui/kit/layout.ts';
import { GOLD, INK } from '../../ui/kit/palette.ts';
import type { CardBoard } from '../board/CardBoard.ts';
import type { CardTableView, DeskPart } from '../view/CardTableView.ts';

const LETTERS: Record<number, string | undefined> = { 11: 'J', 12: 'Q', 13: 'K', 14: 'A' };

const caption = (words: string, y: number) => text(words, { at: [-24, y], fontSize: 20, color: INK.cream });
const levelText = (y: number) => text('', { at: [48, y], fontSize: 24, weight: 900, color: GOLD[1] });

/**
 * The part of a key before `@` is the field name that `align` uses, so renaming a text here means
 * renaming it there.
 */
const layout = darkPanel(
  { size: [150, 70], edge: { left: 24, top: 88 }, radius: 14, hidden: true },
  {
    own: caption('我方级牌', 15),
    'lb_jipai1_txt@Label': levelText(15),
    other: caption('对方级牌', -15),
    'lb_jipai2_txt@Label': levelText(-15),
  },
);

/** Shows the levels of both teams. */
export class LevelBox implements DeskPart {
  private readonly parts: FieldsOf<typeof layout>;
  private readonly node;

  constructor(desk: CardTableView) {
    this.node = buildNode(layout, 'UiGuandanjipai', desk.node);
    this.parts = fieldsOf(this.node, layout);
  }

  align({ levels, own }: CardBoard): void {
    this.node.active = !!levels;
    if (!levels) return;

    // Seats 0 and 2 are the first team.
    const isInSecondTeam = own % 2 === 1;
    // With levels [5, 11] and own seat 1, the upper row gets 11, shown as J, and the lower row
    // gets 5.
    const [ownLevel, otherLevel] = isInSecondTeam ? [levels[1], levels[0]] : levels;
    this.parts.lb_jipai1_txt.text = LETTERS[ownLevel] ?? String(ownLevel);
    this.parts.lb_jipai2_txt.text = LETTERS[otherLevel] ?? String(otherLevel);
  }
}
