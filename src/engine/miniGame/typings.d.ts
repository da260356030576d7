/// <reference types="minigame-api-typings/types/wx/lib.wx.api" />

// The platform's official typings. Their main file isn't used, because it also declares global names that loosen those of
// the browser and Node.js, such as `require` and `setTimeout`. This declares what the used file takes from the others.
declare namespace WechatMinigame {
  type IAnyObject = Record<string, any>;

  /** Functions return a promise if they are called without callbacks. */
  type PromisifySuccessResult<Given, Options extends { success?: (...results: any[]) => void }> = Given extends
    | { success: unknown }
    | { fail: unknown }
    | { complete: unknown }
    ? undefined
    : Promise<Parameters<NonNullable<Options['success']>>[0]>;
}
