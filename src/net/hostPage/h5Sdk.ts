import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { type ReplyHandler, YoungRPCSlave } from './YoungRPCSlave.ts';

declare module '../../hub.ts' {
  interface Hub {
    /** Only the public members, so that a test can replace single functions. */
    Gh5Sdk: Pick<h5Sdk, keyof h5Sdk>;
  }
}

/** The player's details, as sent by the page that embeds the game. */
interface HostPlayer {
  openId: string;
  token: string;
  unionId: string;
}

interface HostOrder {
  mchOrderId: string;
  goodsId: string;
  totalPrice: number;
  mchId: number;
  appId: number;
  unionId: string;
  idType: 'unionId';
  goodsNum: number;
  goodsTitle: string;
  token: string;
}

/** Used instead of `YoungRPCSlave` if the game isn't embedded in another page. Sending a command throws an error. */
class EmptyRPCSlave {
  init(): void {}

  trigger(): never {
    throw new Error('Method not implemented.');
  }

  setHandler(): never {
    throw new Error('Method not implemented.');
  }
}

/**
 * Connection to the host page, in which the game is embedded. The host page signs the player in, sells goods, and has a
 * home page to return to.
 */
export class h5Sdk {
  private readonly client = this.isInIframe() ? new YoungRPCSlave() : new EmptyRPCSlave();

  init(): void {
    this.client.init();
  }

  isInIframe(): boolean {
    return env.framed;
  }

  /** Asks the host page to sign the player in. There is no time limit, because some players first have to register. */
  login(
    appId: number,
    mchId: number,
    handler: { success(player: HostPlayer): void; fail(error: unknown): void },
  ): void {
    this.send('login', { appId, mchId }, handler);
  }

  /** Unused so far; for embedding pages that check the player's identity themselves. */
  getCertificationStatus(handler: ReplyHandler): void {
    this.send('getCardStatus', {}, handler);
  }

  addOrder(order: HostOrder, handler: ReplyHandler): void {
    this.send('buy', order, handler);
  }

  exitGame(): void {
    this.send('goHome');
  }

  receivedGoods(): void {
    this.send('receivedGoods');
  }

  /** `props` contains the player's balances as JSON. */
  reportUserInfo(userId: number, name: string, props: string, appId: number, mchId: number): void {
    log.debug('上报h5:', userId, name, props, appId, mchId);
    this.send('reportUserInfo', { userId, name, props, appId, mchId });
  }

  private send(cmd: string, params: object = {}, handler: ReplyHandler = {}): void {
    const sendCommand = this.client.setHandler(cmd, handler);
    sendCommand(params);
  }
}
