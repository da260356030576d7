/*
 * Plays a game with 18 cards, each of which can be turned over for a prize, next to a jackpot
 * counter and a bar of payment tiers. `draw` renders all of it from the latest details. A tap goes
 * from `onCardClick` to `flip`, whose steps the base class runs in order: send the claim, turn the
 * card, open the prize popup. Until that move ends, `currDetailData` is still the state from
 * before the flip, and `turnCard` depends on this. The jackpot runs on its own timers, from an
 * amount that each draw resets.
 */
import { AppConfig } from '../../../../core/config/AppConfig.ts';
import type { Node } from '../../../../engine/Node.ts';
import { registerSounds } from '../../../../engine/sound/sounds.ts';
import { stopTweens, tween } from '../../../../engine/tween.ts';
import { Label } from '../../../../engine/widgets/Label.ts';
import { hub } from '../../../../hub.ts';
import { showQuestion } from '../../../../net/questions.ts';
import { showFlatTile, waitForTileFace } from '../../../../table/screens/flatTiles.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { group, image, setText, text } from '../../../../ui/kit/elements/basic.ts';
import { progress } from '../../../../ui/kit/elements/inputs.ts';
import { badge } from '../../../../ui/kit/elements/marks.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { numberedKids } from '../../../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../../../ui/kit/elements/surfaces.ts';
import { flatTile } from '../../../../ui/kit/elements/tiles.ts';
import { buildNode, fieldsOf } from '../../../../ui/kit/layout.ts';
import { turnOver } from '../../../../ui/kit/motions.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { cardGlow } from '../frame/lit.ts';
import { miniGameFormOf } from '../frame/MiniGame.ts';
import { periodText } from '../frame/period.ts';
import { gameScreen, slideInTopBar } from '../frame/stage.ts';
import { cardsOfSameGroup, cardTile, type FlipData, flipHint, flipRefusal, flipsLeft, sortedTiers } from './flips.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActSecretReward: uiActSecretReward;
  }
}

/**
 * Registered while the module loads, so the name is known before `turnCard` plays it.
 */
const TURN_SOUND = 'hall_flip://turn';
registerSounds({ [TURN_SOUND]: 'ui-card-flip' });

/**
 * With 9 columns, this gives two rows. A card's index, 0 to 17, is also its position in
 * `flip_statue` and the `index` sent with the claim.
 */
const CARD_COUNT = 18;
const COLUMNS = 9;
const CARD_WIDTH = 104;
const CARD_HEIGHT = 142;
/** The distances between the centers of neighboring cards, and the height of the first row. */
const CARD_GRID = { pitchX: 122, pitchY: 164, firstRowY: 82 };
/**
 * The bar is centered on x = -20 and the `marks` group sits at its left end, -20 - 550 = -570. The
 * x of a mark is therefore its distance along the bar.
 */
const BAR_WIDTH = 1100;

const card = group(
  { size: [CARD_WIDTH, CARD_HEIGHT] },
  {
    'light@': image(cardGlow(CARD_WIDTH, CARD_HEIGHT), { size: [CARD_WIDTH, CARD_HEIGHT], opacity: 0 }),
    'tile@': flatTile(CARD_WIDTH),
  },
);

const digit = { fontSize: 46, weight: 900, color: INK.sum } as const;

/** The jackpot: the number of ten thousands, followed by four digits that keep changing. */
const jackpot = darkPanel(
  { at: [0, 216], size: [560, 88], radius: 22 },
  {
    words: text('累积大奖', { at: [-196, 0], fontSize: 28, weight: 700, color: INK.cream }),
    'wan@Label': text('', { ...digit, at: [40, 0], anchor: [1, 0.5] }),
    'digits@': numberedKids(4, (at) => text('0', { ...digit, at: [58 + at * 32, 0] })),
    coin: image('art://item-coin-pile', { at: [228, 2], size: [76, 76] }),
  },
);

const tierMark = group(
  { size: [110, 90] },
  {
    'flips@': badge('', 'gold', { at: [0, 34], size: [104, 32] }),
    'price@Label': text('', { at: [0, -34], fontSize: 20, weight: 700, color: INK.cream }),
  },
);

const layout = gameScreen('翻牌寻宝', 'art://hall-night', {
  'jackpot@': jackpot,
  'cards@': group({}, {}),
  board: darkPanel(
    { at: [0, -270], size: [1220, 150], radius: 22 },
    {
      'paid@Label': text('', { at: [-586, 50], anchor: [0, 0.5], fontSize: 22, color: INK.cream }),
      'count@Label': text('', { at: [586, 50], anchor: [1, 0.5], fontSize: 26, weight: 900, color: INK.sum }),
      'bar@ProgressBar': progress({ at: [-20, -22], size: [BAR_WIDTH, 18] }),
      'marks@': group({ at: [-20 - BAR_WIDTH / 2, -22] }, {}),
    },
  ),
});

/** The largest number of ten thousands that the jackpot can show. */
const MAX_JACKPOT = 99_999;
const TEN_THOUSAND = 10_000;

/** A game of turning over cards. The more the player has paid today, the more cards they can turn over. */
@window('hall_flip://uiActSecretReward', layout)
export class uiActSecretReward extends miniGameFormOf(layout) {
  /**
   * `declare` only narrows the type of the inherited field. A normal field declaration could reset
   * the inherited value to undefined.
   */
  declare currDetailData: FlipData;
  protected override readonly defaultDetails: Partial<FlipData> = { all_pay: 0, max_num: 0, use_num: 0, score: 0 };
  /**
   * The full amount, not the number of ten thousands. It runs ahead of the server's figure until
   * the next draw replaces it.
   */
  private rewardPoolScore = 0;

  override init(node: Node): void {
    super.init(node);

    // The cards are built once, in index order, because `showCards` and `turnCard` find a card by
    // its position among the children.
    for (let index = 0; index < CARD_COUNT; index++) {
      const cardNode = buildNode(card, `${index}`, this.cards);
      const column = index % COLUMNS;
      const row = Math.floor(index / COLUMNS);
      // Runs from -4 to 4, which centers the grid. Card 10 is in column 1 of row 1, so it gets x =
      // -3 * 122 = -366 and y = 82 - 164 = -82.
      const columnsFromMiddle = column - (COLUMNS - 1) / 2;
      cardNode.setPosition(columnsFromMiddle * CARD_GRID.pitchX, CARD_GRID.firstRowY - row * CARD_GRID.pitchY);
      UIEventListener.Get(cardNode).Click(() => this.onCardClick(index));
    }
  }

  override onPlayShowEnd(): void {
    slideInTopBar(this.top);
  }

  protected override draw(data: FlipData): void {
    this.showCards(data);
    this.actTime.text = periodText(this.currActiveData!);
    this.paid.text = `累计充值：${data.all_pay}元`;
    this.count.text = `剩余翻牌：${flipsLeft(data)}次`;
    this.showTiers(data);
    this.animateJackpot(data.score);
  }

  private showCards({ flip_statue: cardValues = [] }: FlipData): void {
    for (const [index, cardNode] of this.cards.children.entries()) {
      const { tile, light } = fieldsOf(cardNode, card);
      // A redraw may come while a card is still lighting up, for example if hiding the window cut
      // the move short. Without stopping the tweens first, they would overwrite the scale and
      // opacity set here.
      for (const part of [tile, light]) {
        stopTweens(part);
        part.setScale(1);
      }
      light.opacity = 0;
      // A missing entry counts as 0, which stands for a card that is still face down, so empty
      // details show a fully covered table.
      showFlatTile(tile, cardTile(cardValues[index] ?? 0));
    }
  }

  protected override keepsRedDot(data: FlipData): boolean {
    return flipsLeft(data) > 0;
  }

  // ---- turning over cards

  private onCardClick(index: number): void {
    const data = this.currDetailData;
    const isFaceUp = !!data.flip_statue?.[index];
    // `makeMove` would ignore a tap during a move as well, but without this check such a tap could
    // still bring up the hint below.
    if (this.isBusy || !this.currActiveData || isFaceUp) return;
    if (flipsLeft(data)) void this.flip(index);
    else showReason(flipHint(data));
  }

  private flip(index: number): Promise<void> {
    return this.makeMove({
      send: () => this.requestPrize({ apk_id: AppConfig.ApkID, index }),
      showResult: async ({ act_data }) => {
        // If the response has no `act_data`, the value falls back to 0. The base class then
        // fetches the new state itself after the move.
        const { flip_statue = [] }: FlipData = JSON.parse(act_data ?? '{}');
        await this.turnCard(index, flip_statue[index] ?? 0);
        // The prize popup opens as soon as this step ends, so the pause leaves the turned card in
        // view for a moment.
        await this.wait(0.5);
      },
      showPrize: ({ reward = [] }) => hub.UiPropRewards.showProp({ props: reward }),
    });
  }

  private async turnCard(index: number, value: number): Promise<void> {
    // The cards that were face up before this flip.
    const { flip_statue: cardValues = [] } = this.currDetailData;
    const matchingCards = cardsOfSameGroup(cardValues, value);

    const { tile } = fieldsOf(this.cards.children[index]!, card);
    // Awaited before the sound and the turn, so that these two start together.
    await waitForTileFace(cardTile(value));
    hub.AudioHelper.Self?.playClip(TURN_SOUND);
    await turnOver(tile, () => showFlatTile(tile, cardTile(value)));

    if (!matchingCards.length) return;
    // The old card values don't include the card being turned, so its index is added here.
    const wholeGroup = [...matchingCards, index];
    await Promise.all(wholeGroup.map((cardIndex) => this.lightUpCard(cardIndex)));
  }

  private lightUpCard(index: number): Promise<void> {
    const { light, tile } = fieldsOf(this.cards.children[index]!, card);
    for (const part of [tile, light]) tween(part).to(0.2, { scale: 1.12 }).to(0.3, { scale: 1 }).start();
    // The light takes 0.2 + 0.2 + 0.4 = 0.8 seconds and the scaling only 0.5, so waiting for the
    // light covers both.
    return tween(light).to(0.2, { opacity: 255 }).delay(0.2).to(0.4, { opacity: 0 }).ended();
  }

  /**
   * Called for a claim that wasn't granted while the window is running; no animation or prize
   * follows. A refusal unknown to `flipRefusal` gets the general error message, the others a toast
   * or a question.
   */
  protected override onRefused(errId: number): void {
    const refusal = flipRefusal(this.currDetailData, errId);
    if (!refusal) super.onRefused(errId);
    else if ('reason' in refusal) showReason(refusal.reason);
    else this.askToReload(refusal.question);
  }

  private askToReload(message: string): void {
    const closeWindow = () => this.leave();
    const reload = () => void this.refresh();
    // Mind the labels: the `ok` button says 否 (no) and the `cancel` button says 是 (yes).
    showQuestion({ message, ok: '否', cancel: '是' }, closeWindow, reload);
  }

  // ---- payment tiers and jackpot

  /** Shows for which payments the player gets more flips. The bar fills in equal steps, regardless of the amounts. */
  private showTiers(data: FlipData): void {
    const tiers = sortedTiers(data);
    // Also used below as the boundary between reached and open tiers, which requires the tiers to
    // be in ascending order of `num`.
    const reachedCount = tiers.filter(({ num }) => num <= data.all_pay).length;

    // With tiers at 10, 50, 100 and 500 and 60 paid, two are reached and the bar is at 2 / 4 =
    // 0.5. The marks are at 275, 550, 825 and 1100, so the bar ends exactly at the second one.
    // Without tiers, the check avoids dividing by zero.
    this.bar.progress = tiers.length ? reachedCount / tiers.length : 0;
    repeat(this.marks, tierMark, tiers, (node, { num: yuan, tnum: extraFlips }, index) => {
      const { flips, price } = fieldsOf(node, tierMark);
      node.x = (BAR_WIDTH * (index + 1)) / tiers.length;
      node.opacity = index < reachedCount ? 255 : 215;
      setText(flips, `翻牌+${extraFlips}`);
      price.text = `${yuan}元`;
    });
  }

  /** Shows the jackpot, which starts at this amount and grows every second. */
  private animateJackpot(amount: number): void {
    this.rewardPoolScore = amount;
    this.schedule(this.shuffleDigits, 0.1);
    this.schedule(this.growJackpot, 1);
    // Both are also called directly, so that the numbers are there at once instead of after the
    // first tick.
    this.shuffleDigits();
    this.growJackpot();
  }

  private readonly shuffleDigits = () => {
    // The last four digits are random and don't come from the amount. Only at the maximum do they
    // stand still, as 9999.
    const isFull = this.rewardPoolScore / TEN_THOUSAND >= MAX_JACKPOT;
    for (const node of this.digits.children) {
      const digit = isFull ? 9 : Math.floor(Math.random() * 10);
      node.component(Label)!.text = `${digit}`;
    }
  };

  private readonly growJackpot = () => {
    // From 1,234,567 the count is 123, the amount rises to 1,244,567 and the label shows 124, then
    // 125 a second later. At 99,999 both stop growing.
    const count = Math.floor(this.rewardPoolScore / TEN_THOUSAND);
    if (count < MAX_JACKPOT) this.rewardPoolScore += TEN_THOUSAND;
    this.wan.text = `${Math.min(MAX_JACKPOT, count + 1)}`;
  };
}

function showReason(reason: string): void {
  if (reason) hub.UiToast.showToast(reason, 1.5);
}
