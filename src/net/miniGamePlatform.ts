/** What the network uses of the functions that the mini-game platform puts on the global object. */
export interface MiniGamePlatform {
  connectSocket(options: { url: string; fail(error: unknown): void }): PlatformSocket;
  getNetworkType(options: { success(reply: { networkType: string }): void }): void;
  request(options: PlatformRequest): void;
  login(options: { success(reply: { code?: string }): void; fail(error: unknown): void }): void;
  exitMiniProgram(): void;
  setStorageSync(key: string, text: string): void;
  getStorageSync(key: string): string;
}

export interface PlatformSocket {
  onOpen(heard: () => void): void;
  onClose(heard: () => void): void;
  onError(heard: () => void): void;
  onMessage(heard: (message: { data: ArrayBuffer | string }) => void): void;
  send(options: { data: ArrayBuffer | string }): void;
  close(options: { fail(error: { errMsg?: string }): void }): void;
}

interface PlatformRequest {
  url: string;
  method: 'GET' | 'POST';
  data?: string;
  dataType?: 'json';
  header?: Record<string, string>;
  success(reply: { statusCode: number; data: any }): void;
  fail(error: unknown): void;
}

/** Only there on the platform itself; `env.miniGame` tells. */
export const miniGamePlatform = (): MiniGamePlatform => (globalThis as unknown as { wx: MiniGamePlatform }).wx;
