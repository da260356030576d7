import { AppConfig } from '../../../core/config/AppConfig.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { Api } from '../../../core/wire/httpCalls.ts';
import { clock } from '../../../engine/clock.ts';
import { env } from '../../../engine/env.ts';
import { hub } from '../../../hub.ts';
import { callApi } from '../../../net/http/callApi.ts';
import { platform } from '../../../net/miniGame/platform.ts';
import { currentRoom } from '../../../services/rooms/roomRows.ts';

interface Upload {
  /** Name of the file on the server. */
  key: string;
  filePath: string;
  imgBase64: string;
}

/** Timeout for each picture on the mini-game platform, in seconds. */
const UPLOAD_TIMEOUT = 30;

/** Returns the pictures to send, with their names on the server. */
export function uploadsOf(pictures: { filePath: string; imgBase64: string }[]): Upload[] {
  const seconds = Math.floor(clock.now() / 1000);
  const withFile = pictures.filter(({ filePath }) => filePath);

  return withFile.map(({ filePath, imgBase64 }, index) => {
    const extension = filePath.slice(filePath.lastIndexOf('.'));
    const key = `${globalData.myUid}_${seconds}_${index}${extension}`;
    return { key, filePath, imgBase64 };
  });
}

/** `source` of the feedback: where the player has written it. */
const Source = { COIN_ROOM: '1', FRIEND_ROOM: '2', HALL: '3' };

/** Returns where the player is, for the people who read the feedback. */
function currentPlace(): { source: string; game_id: string } {
  const game_id = `${globalData.gameID}`;
  if (globalData.isAmongFriends()) return { source: Source.FRIEND_ROOM, game_id };
  if (currentRoom() > 0) return { source: Source.COIN_ROOM, game_id };
  return { source: Source.HALL, game_id: '0' };
}

/** Sends the text of the feedback. Returns true if the server has accepted it. */
export async function sendText(content: string, phone: string, uploads: Upload[]): Promise<boolean> {
  const img_keys = JSON.stringify(uploads.map(({ key }) => key));
  const response = await callApi(Api.sendFeedback, { type: '1', ...currentPlace(), content, phone, img_keys });
  return response?.status === 0;
}

/** Uploads the pictures one after another. Returns how many failed. */
export async function sendPictures(uploads: Upload[]): Promise<number> {
  const send = env.miniGame ? uploadFile : uploadData;
  let failedCount = 0;
  for (const upload of uploads) {
    const isUploaded = await send(upload);
    if (!isUploaded) failedCount++;
  }

  return failedCount;
}

const imageNameOf = ({ key }: Upload) => key.slice(0, key.lastIndexOf('.'));

/** Uploads a file through the mini-game platform. Returns true if the server has accepted it. */
function uploadFile(upload: Upload): Promise<boolean> {
  const name = imageNameOf(upload);
  const { com, task } = Api.sendFeedbackPicture;
  const formData = { ...hub.httpHelper.getForm(com, task), img_name: name };

  return new Promise((resolve) => {
    // Don't wait forever if the platform calls neither `success` nor `fail`.
    const stopTimer = clock.after(UPLOAD_TIMEOUT * 1000, () => resolve(false));
    const finish = (isUploaded: boolean) => {
      stopTimer();
      resolve(isUploaded);
    };

    platform()!.uploadFile({
      url: AppConfig.HTTPOTHER,
      filePath: upload.filePath,
      name,
      formData,
      success: ({ statusCode }) => finish(statusCode === 200),
      fail: () => finish(false),
    });
  });
}

/**
 * Outside the mini-game platform there is no file to upload, so the request itself contains the picture, under the same
 * name.
 */
async function uploadData(upload: Upload): Promise<boolean> {
  const name = imageNameOf(upload);
  const response = await callApi(Api.sendFeedbackPicture, { img_name: name, [name]: upload.imgBase64 });
  return response?.status === 0;
}
