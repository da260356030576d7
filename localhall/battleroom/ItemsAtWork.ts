import { BattleUtils } from '../../src/battleroom/model/BattleUtils.ts';
import { CARD_SHARES, E_ITEM_TYPE, itemConfig } from '../../src/battleroom/model/itemConfig.ts';
import type { Pay } from '../../src/battleroom/table/payments.ts';
import type { HallServer } from '../HallServer.ts';
import type { Player } from '../Players.ts';
import { useItem } from './role.ts';

const { BAO_JI, JIAN_MIAN, BAO_JI_COUNT, BAO_PEI } = E_ITEM_TYPE;
const LEVELS = [5, 4, 3, 2, 1];
/** Items with this `useType` count for the whole hand. */
const WHOLE_HAND = 2;

/** Items that automatically change what a player wins or loses in a hand. */
export class ItemsAtWork {
  /** Items already used in this hand that count until its end. */
  private readonly used = new Set<string>();

  constructor(private readonly hall: HallServer) {}

  /** Uses the player's best item of this kind and returns its id. An item that doesn't last is used up. */
  private use(player: Player, type: number): number | undefined {
    const bestFirst = LEVELS.flatMap((level) => BattleUtils.getLevelEqualItemIDs(level, type).reverse());
    for (const id of bestFirst) {
      const key = `${player.user_id} ${id}`;
      const isStillInEffect = this.used.has(key);
      if (isStillInEffect) return id;

      const hadItem = useItem(this.hall, player, id);
      if (!hadItem) continue;

      const lastsWholeHand = itemConfig[id]!.useType === WHOLE_HAND;
      if (lastsWholeHand) this.used.add(key);
      return id;
    }

    return undefined;
  }

  /** Returns the changed sum, and which items changed it. The house pays the difference. */
  change(player: Player, sum: number): Partial<Pay> {
    const change = sum > 0 ? this.raiseWin(player, sum) : this.reduceLoss(player, sum);
    const { blessing_hit_gold = 0, criticalhit_gold = 0, playouts_gold = 0 } = change;
    return { ...change, gold_num: sum + blessing_hit_gold + criticalhit_gold + playouts_gold };
  }

  /** A blessing card adds a share of the win, and a critical-hit card adds a multiple of it. */
  private raiseWin(player: Player, sum: number): Partial<Pay> {
    const raise: Partial<Pay> = {};

    const blessingCard = this.use(player, BAO_JI);
    if (blessingCard) {
      const share = CARD_SHARES[itemConfig[blessingCard]!.level]!;
      raise.blessing_hit_gold = Math.floor(sum * share);
    }

    const criticalHitCard = this.use(player, BAO_JI_COUNT);
    if (criticalHitCard) {
      raise.criticalhit_gold = sum * itemConfig[criticalHitCard]!.level;
      raise.criticalhit_goodsid = criticalHitCard;
    }

    return raise;
  }

  /** Insurance covers the whole loss, so it is used before a card that only reduces losses. */
  private reduceLoss(player: Player, sum: number): Partial<Pay> {
    const insurance = this.use(player, BAO_PEI);
    if (insurance) return { playouts_gold: -sum, playouts_goodsid: insurance };
    const card = this.use(player, JIAN_MIAN);
    return card ? { blessing_hit_gold: Math.floor(-sum * CARD_SHARES[itemConfig[card]!.level]!) } : {};
  }
}
