import { D } from '../../../core/config/D.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { AdSceneType } from '../../../net/commercials/AdSceneType.ts';
import { C10TTL_MODE } from '../../../services/rooms/c10ttl.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { setText } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { type FieldsOf, fieldsOf, type NodeProps } from '../../../ui/kit/layout.ts';
import { buyAndUseProp, earnByAdvert, GotBy, useOwnedProp } from '../../shared/payProp.ts';
import { usesLeft } from '../../shared/useUp.ts';
import type { c10ttlGameDesk } from '../board/c10ttlGameDesk.ts';
import { canWatchAdvert, goodsIdOf, paymentFor } from '../board/PropLayer.ts';
import { c10_prop_id } from '../c10_prop_id.ts';
import type { Game } from '../rules/Game.ts';
import { canShuffle, canStillWin } from '../rules/moves.ts';

const buttonStyle = { size: [206, 60], fontSize: 23, color: 'blue', font: 'text' } as const;

export const revivalButtons = (place: NodeProps) =>
  autoLayout(
    { ...place, layout: { spacingX: 20 } },
    { 'use@': btn('', buttonStyle), 'advert@': btn('看广告洗牌', buttonStyle), 'buy@': btn('', buttonStyle) },
  );
const layout = revivalButtons({});

/** Buttons that continue a lost game by shuffling its tiles. They are only shown if a shuffle can help. */
export class Revival {
  private readonly parts: FieldsOf<typeof layout>;

  constructor(
    private readonly node: Node,
    private readonly form: { isValid: boolean; hide(): void },
  ) {
    this.parts = fieldsOf(node, layout);

    const { use, advert, buy } = this.parts;
    UIEventListener.Get(use).Click(() => void this.pay(useOwnedProp));
    UIEventListener.Get(buy).Click(() => void this.pay(buyAndUseProp));
    UIEventListener.Get(advert).Click(() => {
      const { game } = this.board;
      if (this.isPossible()) earnByAdvert(AdSceneType.ad_35, this.form, () => this.shuffle(game, GotBy.advert));
    });
  }

  private get board(): c10ttlGameDesk {
    return globalData.c10_GameDesk;
  }

  show(isVisible: boolean): void {
    this.node.active = isVisible && hub.GC10ttlService.getPropOnOff() && this.canHelp();

    const { use, advert, buy } = this.parts;
    const count = usesLeft(c10_prop_id.exchange);
    const price = D.shopGoods[goodsIdOf('exchange')]?.goods_price;
    setText(use, `洗牌继续 (${count > 9 ? '9+' : count})`);
    setText(buy, `${price}钻石洗牌`);

    // Players who own a shuffle can use it. Others can watch an advertisement for one, or buy one.
    const ownsShuffle = count > 0;
    use.active = ownsShuffle;
    advert.active = !ownsShuffle && canWatchAdvert('exchange');
    buy.active = !ownsShuffle && price !== undefined;
  }

  /**
   * Whether a shuffle can help. In score mode it only has to make another pair possible, because every pair earns
   * points. In other modes the player must still be able to turn up all tiles.
   */
  private canHelp(): boolean {
    const { game, game_Data } = this.board;
    if (!game || !canShuffle(game)) return false;
    return game_Data.game_mode === C10TTL_MODE.RANK_SCORE || canStillWin(game);
  }

  /** Whether the game can be continued now. Shows a message if a shuffle can't help. */
  private isPossible(): boolean {
    if (!this.canHelp()) {
      hub.UiToast.showToast('所有牌都已展示');
      return false;
    }

    return !this.board.isLocked;
  }

  private async pay(payMethod: typeof buyAndUseProp): Promise<void> {
    if (!this.isPossible()) return;
    const { game } = this.board;
    const canUse = () => this.isLost(game) && !this.board.isLocked;
    const paidWith = await payMethod(paymentFor('exchange'), { lock: () => this.board.lockBoard(), canUse });
    if (paidWith) this.shuffle(game, paidWith);
  }

  /**
   * Whether this game is still the one that was lost. During a payment the player may have left it, or it may already
   * have been continued.
   */
  private isLost(game: Game | null): boolean {
    return this.board?.game === game && !this.board.isPlaying;
  }

  private shuffle(game: Game | null, source: number): void {
    if (!this.isLost(game)) return;
    this.form.hide();
    this.board.propLayer.useProp('exchange', source);
  }
}
