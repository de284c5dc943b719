import { getRandomImageById } from '@/lib/helpers/helpers';
import type { AnyModel, Id } from '@/lib/mvc';
import { cleanUrl, getCropPathFromImage } from '@/lib/helpers-urls';

/** The pictures of a model that is shown as a card. */
export interface CardPictures {
  /** The address of its own picture, if it has one. */
  picture?: string;
  /** The address of a picture that the server chose. */
  displayThumbnail?: string;
  /** Changes with every new crop. */
  imageCropVersion?: number;
  /** The whole picture; one from stock when there is none. */
  thumbnail: string;
  /** The picture as its owner cropped it. */
  imageCropPath: string;
}

const read = (model: AnyModel, name: keyof CardPictures) => model.get(name) as string | undefined;
const stockPicture = (model: AnyModel) => getRandomImageById((model.id ?? model.cid) as Id);

export const cardPictures = {
  thumbnail: {
    transient: true,
    get: (model: AnyModel) =>
      cleanUrl(read(model, 'picture') || read(model, 'displayThumbnail') || stockPicture(model)),
  },
  imageCropPath: {
    transient: true,
    get: (model: AnyModel) =>
      getCropPathFromImage(read(model, 'picture'), { version: read(model, 'imageCropVersion') }) ||
      cleanUrl(stockPicture(model)),
  },
};
