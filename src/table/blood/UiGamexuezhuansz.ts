import { globalData } from '../../core/state/GlobalData.ts';
import { tableClient } from '../../core/state/openTable.ts';
import type { Node } from '../../engine/Node.ts';
import { tween } from '../../engine/tween.ts';
import { hub } from '../../hub.ts';
import { RevocableQuestion } from '../../net/RevocableQuestion.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { group, rich, screen, text } from '../../ui/kit/elements/basic.ts';
import { btn } from '../../ui/kit/elements/buttons.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { card } from '../../ui/kit/elements/surfaces.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { handOf, tilesWith } from '../board/Board.ts';
import { isPlayingHere, mjClientBase } from '../client/mjClientBase.ts';
import { Countdown } from '../families/Countdown.ts';
import { closesAfterHand } from '../families/closesAfterHand.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import { choosesManually, giveTiles } from './choices.ts';
import { exchangeArrows } from './exchangeArrows.ts';
import type { bloodMessages } from './messages.ts';
import { ANY_THREE, SWAP_KINDS } from './swapKinds.ts';
import { medals } from './UiGamexuezdingq.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    UiGamexuezhuansz: UiGamexuezhuansz;
  }
}

/** A request to choose three tiles for the exchange with other players. `paiArr` contains the recommended ones. */
export type TileRequest = Pick<MessageOf<typeof bloodMessages.HUAN_SAN_Z>, 'luanHuanType' | 'paiArr'>;

const BUTTON_SIZE = [150, 60] as const;
/** How long arrows show the direction of the exchange, and how long they take to appear or to fade out, in seconds. */
const [ARROWS_SECONDS, FADE_SECONDS] = [0.5, 0.15];

export const layout = screen({
  'root@': card(
    // The panel is narrow enough for the row of cards that some tables show on the left.
    { at: [0, -96], size: [620, 122] },
    {
      'tip@RichText': rich('', { at: [-20, 32], fontSize: 22 }),
      'time_txt@Label': text('', { at: [278, 32], fontSize: 34, weight: 900, color: INK.warning }),
      'btns@': autoLayout(
        { at: [0, -24], layout: { spacingX: 20 } },
        {
          'btnbuhuan@': btn('不换', { color: 'paper', size: BUTTON_SIZE }),
          'btnagain@': btn('重选', { color: 'jade', size: BUTTON_SIZE }),
          'btnok@': btn('确定', { size: BUTTON_SIZE }),
        },
      ),
    },
  ),
  'arrows@': screen({}),
  // Load the pictures of the suits early, because the window for giving up a suit follows and needs them at once.
  soon: group({ opacity: 0 }, medals),
});

/** Lets the player choose three tiles to give away, and shows in which direction they go. */
@window('ui_blood://UiGamexuezhuansz', layout)
export class UiGamexuezhuansz extends closesAfterHand(formOf(layout)) {
  private countdown!: Countdown;
  private readonly question = new RevocableQuestion();
  /** Whether a die decides the direction of the exchange. */
  protected readonly hasDie: boolean = true;

  protected get client(): mjClientBase {
    return tableClient(mjClientBase);
  }

  override init(node: Node): void {
    super.init(node);
    this.countdown = new Countdown(this.time_txt);
    UIEventListener.Get(this.btnbuhuan).Click(() => this.giveAway([]));
    UIEventListener.Get(this.btnagain).Click(() => this.pickTiles([]));
    UIEventListener.Get(this.btnok).Click(() => this.confirm());
  }

  /**
   * Lets the player pick three tiles. If time runs out, the three tiles picked at that moment are given away, or the
   * recommended ones if fewer are picked.
   */
  override reload(request?: TileRequest): void {
    const { mySite } = globalData;
    this.root.active = !!request && choosesManually(this.client);
    // Onlookers don't choose tiles, so they have no countdown.
    if (!request || !isPlayingHere()) return;

    // Battle rooms don't send the kind of exchange. Any three tiles are allowed there.
    const swapKind = request.luanHuanType?.[mySite] ?? ANY_THREE;
    const { words, mayKeep = false } = SWAP_KINDS[swapKind]!;

    this.tip.text = words;
    this.btnbuhuan.active = mayKeep;

    const recommended = request.paiArr.map(({ paiVal: value }) => value);
    this.pickTiles(recommended);

    const onTimeUp = () => this.giveAway(this.hasPickedAll ? this.pickedValues : recommended);
    const onAutoPlayOff = () => this.reload(request);
    this.countdown.startFor(this.client, onTimeUp, onAutoPlayOff);
  }

  private get hasPickedAll(): boolean {
    return this.pickedValues.length === 3;
  }

  private get pickedValues(): readonly number[] {
    return (this.client.data.hand.picks ?? []).map(({ value }) => value);
  }

  private pickTiles(values: readonly number[]): void {
    const { data } = this.client;
    const picks = tilesWith(handOf(data.board.seats[globalData.mySite]!), values);
    // Resets a tile that the player touched during the deal, as it isn't part of the choice.
    Object.assign(data.hand, { raised: null, highlightedValue: 0, picks });
    this.client.align();
  }

  private confirm(): void {
    if (this.hasPickedAll) this.giveAway(this.pickedValues);
    else void this.question.ask('请选择任意三张牌进行交换...', '确   定');
  }

  /** Gives tiles with these values away. With an empty list, the player keeps their hand. */
  private giveAway(values: readonly number[]): void {
    this.endChoice();
    giveTiles(this.client, values);
  }

  endChoice(): void {
    this.countdown.stop();
    this.question.close();
    this.root.active = false;
    this.arrows.removeChildren();
  }

  /** Rolls the die that decides where exchanged tiles go, if there is one, and shows arrows in that direction. */
  async show_skani(die: number, seats: readonly number[]): Promise<void> {
    this.endChoice();

    const isCurrent = this.trackOpening();
    if (this.hasDie && die) await hub.uiManager.get_loaded_ui('UiGameMain')?.roll([die]);
    if (!isCurrent()) return;

    const arrows = buildNode(exchangeArrows(die, seats), 'way', this.arrows);
    arrows.opacity = 0;
    tween(arrows)
      .to(FADE_SECONDS, { opacity: 255 })
      .delay(ARROWS_SECONDS)
      .to(FADE_SECONDS, { opacity: 0 })
      .call(() => arrows.destroy())
      .start();

    // The exchanged tiles only begin to move when the arrows have disappeared. Otherwise, they would pass below them.
    // If the next message closes this window first, its own timers end, but those of the desk don't.
    await this.client.gameDesk.wait(FADE_SECONDS + ARROWS_SECONDS + FADE_SECONDS);
  }

  override onPlayHideEnd(): void {
    this.endChoice();
  }
}
