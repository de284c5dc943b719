export const VIDEOS = /^video\/(mp4|webm)$/;

/** The size and the duration of a video, as far as the heads of an MP4 file tell them. */
export function describeVideo(bytes: Buffer): { width?: number; height?: number; duration?: string } {
  const [movie, track] = [bytes.indexOf('mvhd'), bytes.indexOf('tkhd')];
  if (movie < 4 || track < 4) return {};
  // A box begins with its length; in its later version the times take eight bytes.
  const trackEnd = track - 4 + bytes.readUInt32BE(track - 4);
  const [unit, length] = bytes[movie + 4] === 1 ? [24, 32] : [16, 20];
  if (Math.max(trackEnd, movie + 36) > bytes.length) return {};
  const seconds = Math.round(bytes.readUInt32BE(movie + length) / bytes.readUInt32BE(movie + unit));
  return {
    width: bytes.readUInt16BE(trackEnd - 8),
    height: bytes.readUInt16BE(trackEnd - 4),
    duration: `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`,
  };
}
