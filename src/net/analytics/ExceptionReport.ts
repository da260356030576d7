import { report } from '../../core/events/report.ts';

declare module '../../hub.ts' {
  interface Hub {
    GExceptionReport: Pick<ExceptionReport, 'TRACKBACK'>;
  }
}

interface ErrorHttp {
  url: string;
  status: number;
  statusText: string;
  body: string;
}

interface ErrorLogin {
  channel: string;
  reason: string;
  params: string;
}

interface IosPayResult {
  channel: string;
  result: string;
  reason: string;
  code: string;
  uid: string;
  orderId: string;
}

interface Records {
  ERROR_HTTP: ErrorHttp;
  ERROR_WEBSOCKET: object;
  ERROR_LOGIN: ErrorLogin;
  IOS_PAY_RESULT: IosPayResult;
  MATCH_ESCALAION: object;
}

/** Reports errors to the analytics server. Each event is named after the kind of error, such as `ERROR_HTTP`. */
export class ExceptionReport {
  /** Addresses that failed. Each is reported only once. */
  private readonly reportedUrls = new Set<string>();

  /** Reports an error. A failed HTTP request is only reported if it is the first one to its address. */
  TRACKBACK<Module extends keyof Records>(module: Module, record: Records[Module]): void {
    if (module === 'ERROR_HTTP') {
      const { url } = record as ErrorHttp;
      if (this.reportedUrls.has(url)) return;
      this.reportedUrls.add(url);
    }
    report(module, { errorMsg: record });
  }
}
