import type { Node } from '../../engine/Node.ts';
import { registerSounds } from '../../engine/sound/sounds.ts';
import { tween } from '../../engine/tween.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import { Countdown } from '../../table/families/Countdown.ts';
import { closesAfterHand } from '../../table/families/closesAfterHand.ts';
import type { View } from '../../table/protocol/seats.ts';
import { elementsAtSeats, positionBesidePanel } from '../../table/screens/SeatPlace.ts';
import { seatNotes } from '../../table/screens/seatNotes.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { formOf, UI_ANI_TYPE } from '../../ui/forms/UiFrmBase.ts';
import { screen, setText, text } from '../../ui/kit/elements/basic.ts';
import { btn } from '../../ui/kit/elements/buttons.ts';
import { repeat } from '../../ui/kit/elements/repeat.ts';
import { rewardCell } from '../../ui/kit/elements/rewards.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { BattleUtils } from '../model/BattleUtils.ts';
import { CARD_FACTORS } from '../model/itemConfig.ts';
import { battleConnection } from '../net/BattleConnection.ts';
import { bestOwnedItem, remainingText } from './kinds.ts';
import { showItem } from './showItem.ts';

const STAMP_SOUND = 'audio_bgbjg://stamp';
registerSounds({ [STAMP_SOUND]: 'ui-stamp' });

const CARD_LEVELS = [1, 2, 3];
/** The level that stands for the choice to use no card. */
const NO_CARD = 0;

const levelCard = darkPanel(
  { size: [128, 150], radius: 14 },
  {
    'cell@': rewardCell({ at: [0, 16], side: 96 }),
    'words@Label': text('', { at: [0, -52], fontSize: 24, weight: 900, color: INK.sum }),
  },
);

export const choiceLayout = screen({
  'root@': darkPanel(
    { at: [60, -70], size: [860, 190] },
    {
      'tips_node@Label': text('', { at: [-400, 60], anchor: [0, 0.5], fontSize: 28, weight: 700, color: INK.cream }),
      'tips_node2@Label': text('', { at: [-400, 24], anchor: [0, 0.5], fontSize: 20, color: INK.cream }),
      'btn_none@': btn('', { color: 'paper', at: [-316, -40], size: [170, 64], fontSize: 26 }),
      'btns@': autoLayout({ at: [60, 0], layout: { spacingX: 16 } }, {}),
      'lefttime@Label': text('', { at: [360, 0], fontSize: 48, weight: 900, color: INK.sum }),
    },
  ),
  // Shown above the question, because the question covers the usual place for notes during a hand.
  'piaonum@': seatNotes({ fontSize: 24, weight: 900 }, positionBesidePanel),
});

interface CardKind {
  /** The kind of card that the player chooses in this window, one of `E_ITEM_TYPE`. */
  type: number;
  name: string;
  question: string;
  /** What the card does. */
  effect: string;
  /** Sends the server the code of the card that the player has chosen for the hand. */
  sendCode(code: number): void;
  /** The card level for each of the server's codes. Code 1 means that no card is used. */
  levelsByCode: readonly number[];
}

/**
 * Window shown before the first discard: players choose one of their cards for the hand, or none. Everybody sees what
 * the others choose.
 */
export class CardChoice extends closesAfterHand(formOf(choiceLayout)) {
  protected readonly kind!: CardKind;
  private countdown!: Countdown;

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_right;
    this.countdown = new Countdown(this.lefttime);
    setText(this.btn_none, `不${this.kind.name}`);
    UIEventListener.Get(this.btn_none).Click(() => this.choose(NO_CARD));
    repeat(this.btns, levelCard, CARD_LEVELS, (button, level) => {
      UIEventListener.Get(button).Click(() => this.choose(level));
    });
  }

  private bestItemOfLevel(level: number) {
    return bestOwnedItem(BattleUtils.getLevelEqualItemIDs(level, this.kind.type));
  }

  /** Shows the question until the time `until`, which is in seconds of the server's clock. */
  override reload(until: number): void {
    for (const note of elementsAtSeats(this.piaonum)) note.active = false;
    this.root.active = true;
    this.tips_node.text = this.kind.question;
    this.tips_node2.text = this.kind.effect;

    // Shows the player's best card of each level. Levels without a card are dimmed.
    repeat(this.btns, levelCard, CARD_LEVELS, (button, level) => {
      const { id, held } = this.bestItemOfLevel(level);
      const { cell, words } = fieldsOf(button, levelCard);
      showItem(cell, id, held ? remainingText(held) : '0');
      words.text = `x${CARD_FACTORS[level]}`;
      button.opacity = held ? 255 : 130;
    });

    this.countdown.start(battleConnection.secondsUntil(until), () => this.choose(NO_CARD));
  }

  private choose(level: number): void {
    if (level !== NO_CARD && !this.bestItemOfLevel(level).held) {
      hub.UiToast.showToast(`没有可用的${this.kind.name}卡！`);
      return;
    }

    // Hide the window so that nothing else can be sent until the reply arrives.
    this.root.active = false;
    // Codes 0 and 1 both stand for level 0 (no card), but the server only accepts 1. So this searches from the end.
    const code = this.kind.levelsByCode.lastIndexOf(level);
    this.kind.sendCode(code);
  }

  /** Called when the server refuses the card. The player can try another one. */
  refused(): void {
    hub.UiToast.showToast(`使用${this.kind.name}卡失败！`);
    this.root.active = true;
  }

  /** Shows which card a player has chosen. If it is the user's own choice (`view` 0), the question disappears. */
  showUser(view: View, code: number): void {
    const isOwnChoice = view === 0;
    if (isOwnChoice) {
      this.root.active = false;
      this.countdown.stop();
    }

    const note = elementsAtSeats(this.piaonum)[view]!;
    const noteLabel = note.componentBelow(Label)!;
    note.active = true;

    const { name, levelsByCode } = this.kind;
    const level = levelsByCode[code] ?? NO_CARD;
    if (level === NO_CARD) {
      noteLabel.text = `不${name}`;
      return;
    }

    noteLabel.text = `${name}x${CARD_FACTORS[level]}`;
    animateStamp(note);
  }

  override onPlayHideEnd(): void {
    this.countdown.stop();
  }
}

/** Animates a note as if it were stamped onto the table. */
function animateStamp(note: Node): void {
  hub.AudioHelper.Self?.playClip(STAMP_SOUND);
  note.setScale(2);
  tween(note).to(0.18, { scale: 1 }, { ease: 'cubicOut' }).start();
}

/** Creates the class of a window that lets players choose a card of this kind. */
export const cardChoice = (kind: CardKind): typeof CardChoice =>
  class extends CardChoice {
    protected override readonly kind = kind;
  };
