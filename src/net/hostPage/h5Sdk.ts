import { clock } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { type ReplyHandler, YoungRPCSlave } from './YoungRPCSlave.ts';

declare module '../../hub.ts' {
  interface Hub {
    /** Without its hidden members, so that a test can replace single operations. */
    Gh5Sdk: Pick<h5Sdk, keyof h5Sdk>;
  }
}

/** What the host page says of the player. */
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

const PATIENCE = 60_000;

/** Stands for a host page where there is none. */
class EmptyRPCSlave {
  init(): void {}

  trigger(): never {
    throw new Error('Method not implemented.');
  }

  setHandler(): never {
    throw new Error('Method not implemented.');
  }
}

/** The page around this one signs the player in, sells, and has a home to go back to. */
export class h5Sdk {
  private readonly client = this.isInIframe() ? new YoungRPCSlave() : new EmptyRPCSlave();

  init(): void {
    this.client.init();
  }

  isInIframe(): boolean {
    return env.framed;
  }

  /** Fails also when the page stays silent, so that the player can try again. */
  login(appId: number, mchId: number, reply: { success(player: HostPlayer): void; fail(error: unknown): void }): void {
    const stop = clock.after(PATIENCE, () => reply.fail('no answer'));
    const after = <Data>(act: (data: Data) => void) => {
      return (data: Data) => {
        stop();
        act(data);
      };
    };
    this.send('login', { appId, mchId }, { success: after(reply.success), fail: after(reply.fail) });
  }

  getCertificationStatus(reply: ReplyHandler): void {
    this.send('getCardStatus', {}, reply);
  }

  addOrder(order: HostOrder, reply: ReplyHandler): void {
    this.send('buy', order, reply);
  }

  exitGame(): void {
    this.send('goHome');
  }

  receivedGoods(): void {
    this.send('receivedGoods');
  }

  /** `props` is the JSON of the balances. */
  reportUserInfo(userId: number, name: string, props: string, appId: number, mchId: number): void {
    log.debug('上报h5:', userId, name, props, appId, mchId);
    this.send('reportUserInfo', { userId, name, props, appId, mchId });
  }

  private send(cmd: string, params: object = {}, reply: ReplyHandler = {}): void {
    this.client.setHandler(cmd, reply)(params);
  }
}
