import { AppConfig } from '../../../../core/config/AppConfig.ts';
import { hub } from '../../../../hub.ts';
import type { Params, Reply } from './CanjuHttp.ts';

declare module '../../../../hub.ts' {
  interface Hub {
    canjuService: CanjuService;
  }
}

/** The calls that the puzzle service offers, with the HTTP method of each. */
const CALLS = {
  Http_1_1: 'POST',
  auchorStage: 'GET',
  setPowerByAd: 'GET',
  getInfo: 'POST',
  Http_2_1: 'GET',
  Http_2_2: 'GET',
  Http_3_1: 'GET',
  Http_4_1: 'POST',
  Http_4_2: 'GET',
  Http_4_3: 'GET',
  Http_4_4: 'GET',
  Http_5_1: 'GET',
} as const;

type CanjuService = Record<keyof typeof CALLS, (params?: Params) => Promise<Reply | null>>;

/** Returns an object with a function for each call of the puzzle service. */
export function createCanjuService(): CanjuService {
  const service = {} as CanjuService;
  for (const name of Object.keys(CALLS) as (keyof typeof CALLS)[]) {
    service[name] = (params = {}) => hub.canjuHttp.sendRequest(AppConfig.CANJU_URL + name, params, CALLS[name]);
  }

  // `setPowerByAd` requests keys, with which players pay for puzzle stages. Add their number if it is missing.
  const requestKeys = service.setPowerByAd;
  service.setPowerByAd = (params) => requestKeys({ ...params, num: params?.num || 1 });
  return service;
}
