/** What is played at a desk. It hears the table messages of its players, by their user ids. */
export interface TableGame {
  hear(uid: number, id: number, bytes: Uint8Array): void;
}
