const EXTENSION = /\.([A-Za-z0-9]{2,5})(?=[?#]|$)/;

/**
 * The name of the file that holds what an address gave. It follows from the address alone, so a copy is found
 * without any index. Files that lie on phones already bear these names.
 */
export function cacheFileName(address: string): string {
  let hash = 5381;
  for (let at = 0; at < address.length; at++) hash = (Math.imul(hash, 33) + address.charCodeAt(at)) >>> 0;
  const extension = EXTENSION.exec(address)?.[1];
  return hash.toString(36) + (extension ? `.${extension.toLowerCase()}` : "");
}
