import { showForm } from '../../../ui/forms/showForm.ts';

/** Returns a function that opens the window with one kind of records about the player, as in `RecordType`. */
export const openRecords = (type: number, title: string) => (): void =>
  showForm('UiHallInformationflow', { type, title });
