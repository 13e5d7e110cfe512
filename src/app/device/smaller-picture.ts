/**
 * Formats of photos and screenshots. Pictures in other formats can have several pages or move, which would be
 * lost in a smaller copy.
 */
const photoFormats = ['image/jpeg', 'image/png', 'image/webp', 'image/heic', 'image/heif'];

/**
 * Returns a smaller file with the same photo, and reduces the photo to `maxPixels` pixels if it has more. Returns all
 * other files as they are, also photos in a format that the tablet can't read.
 */
export async function smallerPicture(file: File, maxPixels: number): Promise<File> {
  if (!photoFormats.includes(file.type)) return file;
  const picture = new Image();
  picture.src = URL.createObjectURL(file);
  try {
    await picture.decode();
    const { naturalWidth: width, naturalHeight: height } = picture;
    const scale = Math.min(1, Math.sqrt(maxPixels / (width * height)));
    const canvas = document.createElement('canvas');
    canvas.width = width * scale;
    canvas.height = height * scale;
    const context = canvas.getContext('2d')!;
    // JPEG has no transparency, and would show transparent parts in black.
    context.fillStyle = 'white';
    context.fillRect(0, 0, canvas.width, canvas.height);
    context.drawImage(picture, 0, 0, canvas.width, canvas.height);
    const copy = await new Promise<Blob | null>((resolve) =>
      canvas.toBlob(resolve, 'image/jpeg', 0.85),
    );
    return copy && copy.size < file.size ? new File([copy], file.name, { type: copy.type }) : file;
  } catch (error) {
    console.error(error);
    return file;
  } finally {
    URL.revokeObjectURL(picture.src);
  }
}
