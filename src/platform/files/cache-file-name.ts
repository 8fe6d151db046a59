const EXTENSION = /\.([A-Za-z0-9]{2,5})(?=[?#]|$)/;

/**
 * The name of the file that caches a URL. It is derived from the URL alone, so no index is needed. It has to stay the
 * same for the files that phones have already.
 */
export function cacheFileName(address: string): string {
  let hash = 5381;
  for (let at = 0; at < address.length; at++) hash = (Math.imul(hash, 33) + address.charCodeAt(at)) >>> 0;
  const extension = EXTENSION.exec(address)?.[1];
  return hash.toString(36) + (extension ? `.${extension.toLowerCase()}` : "");
}
