/*
 * Tests the path from a summary file to the screen. The first test encodes a record by hand and
 * checks that `readDetails` decodes it and refuses damaged copies. The second lets the download
 * fail, and checks the requested address and the message that the player gets.
 */
import { expect, test, vi } from 'vitest';
import { FakeHall } from '../../../../testing/fakeHall.ts';
import { D } from '../../../core/config/D.ts';
import { ByteBuffer } from '../../../core/wire/ByteBuffer.ts';
import { files } from '../../../engine/assets/files.ts';
import { hub } from '../../../hub.ts';
import { readDetails } from './details_user.ts';
import { recordDetailsManager } from './RecordDetailsManager.ts';

/**
 * Encodes a summary with one seat, which has a tile in the hand, a meld, 200 flowers, a score text, and no tiles in
 * `huPaiArr`.
 */
function summary(): Uint8Array {
  const buffer = new ByteBuffer();
  const tile = () => {
    buffer.writeInt8(11);
    buffer.writeInt8(1);
  };
  const [bankerSeat, playerCount, seat, userId] = [2, 1, 2, 500001];

  for (const value of [bankerSeat, playerCount, seat]) buffer.writeInt8(value);
  buffer.writeInt32(userId);

  const writeCount = (count: number) => buffer.writeInt8(count);
  const writeHand = () => {
    writeCount(1);
    tile();
  };

  const writeWinningTile = tile;
  const writeMeld = () => {
    // Too large for one byte, so the test fails if the operation is read as an 8-bit number.
    const operation = 300;
    writeCount(1);
    buffer.writeInt16(operation);
    writeCount(1);
    tile();
  };

  const writeFlowers = (count: number) => {
    buffer.writeUInt8(count);
    for (let index = 0; index < count; index++) tile();
  };

  // The format has no field names, so these calls must keep the order in which `readSeat` reads.
  writeHand();
  writeWinningTile();
  writeMeld();
  // 200 doesn't fit a signed byte. Read as one, it would be -56, and the list of flowers would
  // come out empty.
  writeFlowers(200);
  writeCount(1);
  buffer.writeString('清一色 4倍');

  // A negative count is read as an empty list, not as an error.
  const noTiles = -1;
  writeCount(noTiles);

  return buffer.getData();
}

test('the summary of a hand is only accepted if the data is exactly one complete record', () => {
  const bytes = summary();
  const tile = { paiVal: 11, paiflg: 1 };
  const [seat] = readDetails(bytes)!.playerData;

  expect(seat).toMatchObject({
    site: 2,
    uid: 500001,
    showPaiArr: [tile],
    lpaiVal: 11,
    desArr: ['清一色 4倍'],
    huPaiArr: [],
  });

  expect([seat!.cpgArr, seat!.buhuaArr.length]).toEqual([[{ operCode: 300, paiArr: [tile] }], 200]);
  // In turn: the first byte is missing, one byte is left over, and there is no data at all.
  expect([
    readDetails(bytes.subarray(1)),
    readDetails(Uint8Array.of(...bytes, 0)),
    readDetails(new Uint8Array()),
  ]).toEqual([null, null, null]);
});

test('a message is shown if the file that describes the end of a hand is missing, and the date in the file’s address is that of the device’s time zone', async () => {
  const hall = new FakeHall();
  Object.assign(hub, { stateRoomManger: { getReplayBaseUrl: () => 'https://r/' } });
  D.roomRule = { 1001: { gameid: 1, personnum: 4 } } as never;

  // `download_Data` turns the failure into an empty buffer, which `readDetails` refuses, and that
  // leads to the message.
  const bytesSpy = vi.spyOn(files, 'bytes').mockRejectedValue(new Error('404'));
  // Half past midnight in local time. In time zones ahead of UTC, the UTC day is still the
  // previous one, so a folder named by UTC would fail there. Months count from 0, so 11 is
  // December.
  const end = new Date(2026, 11, 24, 0, 30).getTime() / 1000;

  await recordDetailsManager.data_Details({ room_id: 1001, desk_id: 7, end_time: end });
  expect(bytesSpy.mock.calls[0]![0]).toBe('https://r/20261224/replay_data_7_10001.dat');
  expect(hall.toasts).toEqual(['暂无战绩详情']);
  vi.restoreAllMocks();
});
