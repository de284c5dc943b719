/*
 * Publishes the media, image and video inputs and the video player after the file uploader unit.
 */
import './qivDDFileUploader';
import { publish } from '@classic/shell/publish';
import { mediaInput } from '@classic/widget/media/media-input';
import { imageInput, videoInput } from '@classic/widget/media/media-kinds';
import { videoPlayer } from '@classic/widget/media/video-player';

export default publish({ mediaInput, imageInput, videoInput, videoPlayer });
