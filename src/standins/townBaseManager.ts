import { notOpenYet } from './notOpenYet.ts';

declare module '../hub.ts' {
  interface Hub {
    townBaseManager: {
      enterSelfTown(): void;
    };
  }
}

export const townBaseManager = { enterSelfTown: notOpenYet };
