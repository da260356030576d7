import { SCENE_TYPE } from '../../../../core/constants/SCENE_TYPE.ts';
import { eventMananger } from '../../../../core/events/EventMananger.ts';
import { EventName } from '../../../../core/events/EventName.ts';
import { DeskState } from '../../../../core/state/DeskState.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import { Hall } from '../../../../core/wire/hallMessages.ts';
import { onPush } from '../../../../core/wire/pushes.ts';
import type { Node } from '../../../../engine/Node.ts';
import type { Label } from '../../../../engine/widgets/Label.ts';
import { hub } from '../../../../hub.ts';
import { RevocableQuestion } from '../../../../net/RevocableQuestion.ts';
import { setClosesForm } from '../../../../ui/kit/elements/closeOnTap.ts';
import { countDownTo } from '../../../../ui/kit/elements/countDownTo.ts';
import { baseWithFields } from '../../../../ui/kit/layout.ts';
import type { BtnBuyComp } from '../../../../ui/shop/BtnBuyComp.ts';
import type { ActivityParms } from '../../base/ActivityForm.ts';
import { GiftForm } from '../base/GiftForm.ts';

/**
 * An offer to a player who has run out of coins. In the middle of a hand, the other players at the table wait while the
 * player pays, and the offer closes when they stop waiting.
 */
class TableOffer extends GiftForm {
  declare left: Label;
  /** When the other players stop waiting for the payment, as a timestamp in seconds; 0 until the player goes to pay. */
  private waitEnd = 0;
  /** Asks whether to spend diamonds on the offer. */
  private readonly question = new RevocableQuestion();

  override init(node: Node): void {
    super.init(node);

    this.stopOnDestroy(
      // The player is about to pay.
      eventMananger.AddListener(EventName.reqPaymentToS, () => {
        if (this.isRunning) this.announcePayment();
      }),

      // The server has replied how long the other players wait for the payment.
      eventMananger.AddListener(EventName.fly_gotoPay, (waitEnd: number) => {
        if (!this.isRunning) return;
        this.waitEnd = waitEnd;
        this.startCountdown(waitEnd);
      }),

      // A player is out of the hand. If it is this one, new coins would come too late.
      onPush(Hall.playerOutOfCoins, ({ op_user_id }) => {
        const isOwnPlayer = op_user_id === globalData.myUid;
        if (this.isAtTable && isOwnPlayer) this.leave();
      }),
    );
  }

  /**
   * At a table, the player gives up the hand by closing this window. So only a tap on the close button itself closes it
   * there, not a tap next to the window or the back key.
   */
  override reload(parms: ActivityParms): void {
    this.waitEnd = 0;
    super.reload(parms);
    if (this.btn_close) setClosesForm(this.btn_close, !this.isAtTable);
  }

  /** Also closes the question whether to buy the offer, because the player would now pay too late. */
  override leave(): void {
    this.question.close();
    super.leave();
  }

  protected override bindGoods(button: BtnBuyComp, goodsId: number, options: { tips?: string } = {}): void {
    super.bindGoods(button, goodsId, { ...options, question: this.question });
  }

  /**
   * Counts down to the end of the offer and then closes the window. After the player has gone to pay, it counts down to
   * the moment when the other players stop waiting.
   */
  protected startCountdown(end: number): void {
    countDownTo(this, this.left, this.waitEnd || end, { done: () => this.closeWithoutOffer() });
  }

  protected get isAtTable(): boolean {
    return this.parms.scene_id === SCENE_TYPE.OUT_OF_COINS;
  }

  /** Tells the server that the player has gone to pay, so that the other players at the table wait. */
  private announcePayment(): void {
    const isHandRunning = globalData.deskStateType === DeskState.playing;
    if (this.isAtTable && isHandRunning) void hub.activityService.goldFlyToShop(globalData.deskID);
  }
}

export const tableOfferOf = baseWithFields(TableOffer);
