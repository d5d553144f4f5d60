// Addresses of the sandbox's own pictures, clips and voices; sites/pictures.ts tells what there is.
// They begin at the root, so they work as they stand as well as behind the prefix of an image host.
export const picture = (path: string) => `/sandbox/pictures/${path}`
/** A QR code. */
export const codePicture = (text: string) => `/sandbox/qr.svg?text=${encodeURIComponent(text)}`
export const media = (file: string) => `/sandbox/media/${file}`
