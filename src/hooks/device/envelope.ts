/** What every operation on the device answers: read like a reply of the server. */
export interface DeviceReply<Data> {
  success: true;
  data: Data;
  local: true;
}

export const envelope = <Data>(data: Data): DeviceReply<Data> => ({ success: true, data, local: true });
