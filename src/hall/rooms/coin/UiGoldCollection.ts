import { EventName } from '../../../core/events/EventName.ts';
import { navTo } from '../../../core/tools/navigation.ts';
import type { Node } from '../../../engine/Node.ts';
import { trackLatest } from '../../../engine/trackLatest.ts';
import { tween } from '../../../engine/tween.ts';
import { Button } from '../../../engine/widgets/Button.ts';
import type { Label } from '../../../engine/widgets/Label.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { hub } from '../../../hub.ts';
import { type RuleRow, ruleRow } from '../../../services/rooms/roomRows.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { leaveScreen } from '../../../ui/forms/screens.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { group, image, screen, text } from '../../../ui/kit/elements/basic.ts';
import { backBtn } from '../../../ui/kit/elements/buttons.ts';
import { badge } from '../../../ui/kit/elements/marks.ts';
import { screenName, screenTop } from '../../../ui/kit/elements/screenTop.ts';
import { scroll } from '../../../ui/kit/elements/scroll.ts';
import { buildNode, fieldsOf } from '../../../ui/kit/layout.ts';
import { cardSkin } from '../../main/cardSkin.ts';
import { slideIn } from '../../main/edges.ts';
import { hallBg } from '../../widgets/HallBgComp.ts';
import { CARD_COLORS } from './roomCard.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiGoldCollection: UiGoldCollection;
  }
}

declare module '../../../services/rooms/roomRows.ts' {
  interface RuleRow {
    /** Picture of the rule set on its card in the collection. */
    minIcon?: string | null;
  }
}

interface Parameters {
  rule_ids?: (number | string)[];
  title?: string;
}

const CARD_SIZE = [220, 340] as const;
const CARD_GAP = 24;
const VIEW_SIZE = [1200, 590] as const;
/** Up to this many cards are shown in one row. If there are more, they are smaller and in two rows. */
const MAX_IN_ROW = 5;
const SMALL_SCALE = 0.8;

/**
 * Arranges the cards in one or two rows. Returns their scale, the width that the list needs for them, and a function
 * that returns the position of each card.
 */
function cardGrid(cardCount: number) {
  const rowCount = cardCount > MAX_IN_ROW ? 2 : 1;
  const columnCount = Math.ceil(cardCount / rowCount);

  const scale = rowCount > 1 ? SMALL_SCALE : 1;
  const columnWidth = scale * (CARD_SIZE[0] + CARD_GAP);
  const rowHeight = scale * (CARD_SIZE[1] + CARD_GAP);
  const width = Math.max(VIEW_SIZE[0], columnCount * columnWidth + CARD_GAP);

  // Horizontally, positions are measured from the left edge of the list; vertically, from its middle.
  const centerColumn = (columnCount - 1) / 2;
  const centerRow = (rowCount - 1) / 2;
  const positionOf = (index: number) => {
    const column = index % columnCount;
    const row = Math.floor(index / columnCount);
    return {
      x: width / 2 + (column - centerColumn) * columnWidth,
      y: (centerRow - row) * rowHeight,
    };
  };

  return { scale, width, positionOf };
}

const textStyle = { color: '#ffffff', outline: '#2A1440', outlineWidth: 6 } as const;
const gameCard = (index: number) =>
  group(
    { size: CARD_SIZE },
    {
      back: image(cardSkin(CARD_COLORS[index % CARD_COLORS.length]!, ...CARD_SIZE, 110), { size: CARD_SIZE }),
      'picture@Sprite': image('art://game-mahjong', { at: [0, 40], size: [170, 170] }),
      'name@Label': text('', { at: [0, -92], font: 'title', fontSize: 32, ...textStyle }),
      'playerCount@Label': text('', { at: [0, -134], fontSize: 20, color: '#CFE8DC' }),
      'newNode@': badge('新', 'jade', { at: [-84, 152], hidden: true }),
    },
  );

const layout = screen({
  'bg@HallBgComp': hallBg,
  'top@': screenTop({
    'btn_back@': backBtn(),
    'lb_title@Label': screenName(),
  }),
  'roomScrollView@ScrollView': scroll({ at: [0, -44], size: VIEW_SIZE, horizontal: true }, {}),
});

/** Shows related games. Each card opens the lobby of one game. */
@window('ui_gold://UiGoldCollection', layout)
export class UiGoldCollection extends formOf(layout) {
  /** The parameters with which the window was opened. Those that are left out the next time keep their values. */
  private readonly parms: Parameters = {};
  /** Labels that show how many people are playing, by rule set. */
  private readonly countLabels = new Map<number, Label>();

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btn_back).Click(
      () => leaveScreen(this, EventName.on_reJoin_hall, false),
      AudioName.btnclose,
    );
  }

  override reload(parms: Parameters = {}): void {
    Object.assign(this.parms, parms);
    this.lb_title.text = this.parms.title ?? '';

    const rules = (this.parms.rule_ids ?? []).flatMap((id) => ruleRow(Number(id)) ?? []);
    const newRules = rules.filter(({ isnew }) => isnew);
    const olderRules = rules.filter(({ isnew }) => !isnew);

    this.showCards([...newRules, ...olderRules]);
    slideIn([{ group: this.top, fromY: 300 }]);
    this.slideCardsIn();
  }

  private slideCardsIn(): void {
    const view = this.roomScrollView.node;
    view.x = 900;
    tween(view).to(0.3, { x: 0 }, { ease: 'quadOut' }).start();
  }

  private showCards(rules: RuleRow[]): void {
    const content = this.roomScrollView.content!;
    content.removeChildren();
    this.countLabels.clear();

    const { scale, width, positionOf } = cardGrid(rules.length);
    transformOf(content).width = width;

    for (const [index, rule] of rules.entries()) {
      const card = this.addCard(rule, index);
      const { x, y } = positionOf(index);
      card.setScale(scale);
      card.setPosition(x, y);
    }

    this.renew();
  }

  private addCard(rule: RuleRow, index: number): Node {
    const cardLayout = gameCard(index);
    const card = buildNode(cardLayout, `rule${rule.ruleid}`, this.roomScrollView.content!);
    const { picture, name, newNode, playerCount } = fieldsOf(card, cardLayout);

    if (rule.minIcon) void hub.util_ui.setStatic(picture, { url: rule.minIcon });
    name.text = rule.rulename;
    newNode.active = !!rule.isnew;
    // The number of players is filled in by `renew`.
    this.countLabels.set(rule.ruleid, playerCount);

    card.addComponent(Button);
    UIEventListener.Get(card).Click(() => {
      if (rule.goto) navTo(rule.goto);
    }, AudioName.btnclose);

    return card;
  }

  /** Updates the number of players of each game. */
  override renew(): void {
    for (const [ruleId, label] of this.countLabels) {
      const isCurrent = trackLatest(label);
      void hub.deskService.getHallEntranceCount([ruleId]).then((count) => {
        if (count !== null && isCurrent()) label.text = `${count}人`;
      });
    }
  }
}
